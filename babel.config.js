module.exports = (api) => {
  // Jest doesn't support import(), which the bundler uses to split the code.
  const plugins = api.env('test') ? ['@babel/plugin-transform-dynamic-import'] : [];
  return {
    presets: [['babel-preset-expo', { decorators: { version: '2023-11' } }]],
    plugins,
  };
};
