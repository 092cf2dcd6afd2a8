/** Returns the app's HTML page, but with the gallery's bundle. */
async function fetchGalleryPage(origin) {
  const page = await (await fetch(origin)).text();
  return page.replace('src="/index.ts.bundle', 'src="/gallery/index.bundle');
}

/** Adds the page /gallery to the development server. */
exports.withGallery = (handleRequest) => (request, response, next) => {
  if (!/^\/gallery(\?|$)/.test(request.url)) {
    return handleRequest(request, response, next);
  }
  fetchGalleryPage(`http://${request.headers.host}/`).then((page) => {
    response.setHeader('content-type', 'text/html; charset=utf-8');
    response.end(page);
  }, next);
};
