export const getById = (id) => document.getElementById(id);

/** `createElement('p', { className: 'a' }, 'text', otherElement)` */
export function createElement(tagName, properties = {}, ...children) {
  const element = Object.assign(document.createElement(tagName), properties);
  element.append(...children.filter(Boolean));
  return element;
}

export const formatTime = (time) =>
  new Date(time).toLocaleTimeString('en-GB', { hour: '2-digit', minute: '2-digit' });
