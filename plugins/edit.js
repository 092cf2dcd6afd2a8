/** Replaces a piece of the template's code, also where an earlier run has done so. */
exports.edit = (mod, [piece, replacement]) => {
  const { contents } = mod.modResults;
  if (!contents.includes(replacement)) {
    if (!contents.includes(piece)) {
      throw new Error(`${mod.modRequest.platform}: the native project has no ${piece}`);
    }
    mod.modResults.contents = contents.replace(piece, () => replacement);
  }
  return mod;
};
