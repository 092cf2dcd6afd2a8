export const find = (name) => document.getElementById(name);

/** `make('p', { className: 'a' }, 'text', otherElement)` */
export function make(kind, properties = {}, ...children) {
  const element = Object.assign(document.createElement(kind), properties);
  element.append(...children.filter(Boolean));
  return element;
}

export const timeOf = (time) =>
  new Date(time).toLocaleTimeString('en-GB', { hour: '2-digit', minute: '2-digit' });
