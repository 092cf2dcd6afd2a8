module.exports = require('../smallApp')(__dirname);
