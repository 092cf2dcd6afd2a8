module.exports = (api) => {
  // The bundler makes a bundle of its own for each import(); Jest knows only require.
  const plugins = api.env('test') ? ['@babel/plugin-transform-dynamic-import'] : [];
  return {
    presets: [['babel-preset-expo', { decorators: { version: '2023-11' } }]],
    plugins,
  };
};
