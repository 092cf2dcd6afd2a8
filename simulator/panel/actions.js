// What one can do. The simulator tells each action with its fields; here they become controls.

import { find, make } from './dom.js';
import { act, whenChanged, world } from './world.js';

/** Groups and forms stay open or shut when the list is drawn anew, and what was typed stays. */
const unfolded = new Map();
const typed = new Map();

function makeDetails(name, isOpen, title, ...children) {
  const open = unfolded.get(name) ?? isOpen;
  const details = make('details', { open }, make('summary', {}, title), ...children);
  details.ontoggle = () => unfolded.set(name, details.open);
  return details;
}

const makeButton = (id, title, onclick) =>
  make('button', { id, className: 'do', type: 'button', onclick }, title);

const makeOptions = (choices, present) =>
  Object.entries(choices).map(([value, text]) =>
    make('option', { value, selected: value === present }, text),
  );

/** One line of the list: what it is about, and the control. */
const row = (title, ...controls) =>
  make(
    'div',
    { className: 'row', role: 'group', ariaLabel: title },
    make('span', {}, title),
    ...controls,
  );

/** As many as fit beside each other; more become a list. */
const areFew = (choices) => Object.values(choices).join('').length < 24;

function drawSetting(action, { key, choices, value }, title) {
  const choose = (choice) => act(action.name, { [key]: choice });
  if (!areFew(choices)) {
    const onchange = ({ target }) => choose(target.value);
    const properties = { id: action.name + key, ariaLabel: title, onchange };
    return row(title, make('select', properties, ...makeOptions(choices, value)));
  }
  const options = Object.entries(choices).map(([choice, text]) =>
    make(
      'label',
      {},
      make('input', {
        id: action.name + key + choice,
        type: 'radio',
        name: action.name + key,
        value: choice,
        checked: choice === value,
        onchange: () => choose(choice),
      }),
      text,
    ),
  );
  return row(title, make('div', { className: 'options' }, ...options));
}

/** Choosing does it, again and again. */
function drawDeed({ name, title }, { key, choices }) {
  if (areFew(choices)) {
    const buttons = Object.entries(choices).map(([choice, text]) =>
      makeButton(name + choice, text, () => act(name, { [key]: choice })),
    );
    return row(title, make('div', { className: 'buttons' }, ...buttons));
  }
  const options = [make('option', {}, 'Choose …'), ...makeOptions(choices)];
  const select = make('select', { id: name, ariaLabel: title }, ...options);
  select.onchange = () => {
    act(name, { [key]: select.value });
    select.selectedIndex = 0;
  };
  return row(title, select);
}

function drawInput(action, { key, choices, value, label }) {
  const id = action.name + key;
  const present = typed.get(id) ?? value;
  const properties = {
    id,
    name: key,
    ariaLabel: label ?? action.title,
    oninput: ({ target }) => typed.set(id, target.value),
  };
  return choices
    ? make('select', properties, ...makeOptions(choices, present))
    : make('input', { ...properties, value: present });
}

function drawForm(action, ...children) {
  const onsubmit = (event) => {
    event.preventDefault();
    act(action.name, Object.fromEntries(new FormData(event.target)));
  };
  return make('form', { onsubmit }, ...children, make('button', { className: 'do' }, 'Do it'));
}

function drawAction(action) {
  const { name, title, fields } = action;
  const [field] = fields;
  if (!field) {
    return makeButton(name, title, () => act(name));
  }
  const areSettings = fields.every(({ isSetting }) => isSetting);
  if (fields.length === 1) {
    if (areSettings) {
      return drawSetting(action, field, title);
    }
    if (field.choices) {
      return drawDeed(action, field);
    }
    return row(title, drawForm(action, drawInput(action, field)));
  }
  const rows = fields.map((one) =>
    areSettings ? drawSetting(action, one, one.label) : row(one.label, drawInput(action, one)),
  );
  return makeDetails(name, false, title, ...(areSettings ? rows : [drawForm(action, ...rows)]));
}

const drawWithNote = (action) => [
  drawAction(action),
  action.note && make('p', { className: 'note' }, action.note),
];

whenChanged((former) => {
  // A control that is being used stays as it is.
  if (JSON.stringify(former?.groups) === JSON.stringify(world.groups)) {
    return;
  }
  const { id } = document.activeElement;
  find('actions').replaceChildren(
    ...world.groups.map(({ title, isOpen, actions }) =>
      makeDetails(
        title,
        isOpen,
        title,
        make('div', { className: 'card' }, ...actions.flatMap(drawWithNote)),
      ),
    ),
  );
  // The list has just replaced the very control that was used.
  document.getElementById(id)?.focus();
});
