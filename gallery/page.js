/** The page around the app, with the gallery in the app's place. */
async function galleryPage(origin) {
  const page = await (await fetch(origin)).text();
  return page.replace('src="/index.ts.bundle', 'src="/gallery/index.bundle');
}

/** Adds it to what the development server answers; no build asks this server. */
exports.withGallery = (answer) => (request, response, next) => {
  if (!/^\/gallery(\?|$)/.test(request.url)) {
    return answer(request, response, next);
  }
  galleryPage(`http://${request.headers.host}/`).then((page) => {
    response.setHeader('content-type', 'text/html; charset=utf-8');
    response.end(page);
  }, next);
};
