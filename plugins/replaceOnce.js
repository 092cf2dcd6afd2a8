/**
 * Replaces a piece of code in a file of the native project, unless an earlier run has already replaced it.
 */
exports.replaceOnce = (mod, [search, replacement]) => {
  const { contents } = mod.modResults;
  if (!contents.includes(replacement)) {
    if (!contents.includes(search)) {
      throw new Error(`${mod.modRequest.platform}: the native project has no ${search}`);
    }
    mod.modResults.contents = contents.replace(search, () => replacement);
  }
  return mod;
};
