// Creates a control for each action that the simulator offers.

import { createElement, getById } from './dom.js';
import { onWorldChange, runAction, world } from './world.js';

/** What the user has opened and typed. Preserved when the controls are created again. */
const sectionStates = new Map();
const typedValues = new Map();

/** Creates a section that the user can open and close. Its state is remembered under `stateKey`. */
function createSection(stateKey, isInitiallyOpen, title, ...children) {
  const open = sectionStates.get(stateKey) ?? isInitiallyOpen;
  const details = createElement(
    'details',
    { open },
    createElement('summary', {}, title),
    ...children,
  );
  details.ontoggle = () => sectionStates.set(stateKey, details.open);
  return details;
}

const createButton = (id, title, onclick) =>
  createElement('button', { id, className: 'button', type: 'button', onclick }, title);

const createOptions = (choices, currentValue) =>
  Object.entries(choices).map(([value, text]) =>
    createElement('option', { value, selected: value === currentValue }, text),
  );

const createRow = (title, ...controls) =>
  createElement(
    'div',
    { className: 'row', role: 'group', ariaLabel: title },
    createElement('span', {}, title),
    ...controls,
  );

const fitInRow = (choices) => Object.values(choices).join('').length < 23;

/** Creates a control that shows the current choice and changes it. */
function createSetting(action, { key, choices, value }, title) {
  const select = (choice) => runAction(action.name, { [key]: choice });
  if (!fitInRow(choices)) {
    const onchange = ({ target }) => select(target.value);
    const properties = { id: action.name + key, ariaLabel: title, onchange };
    return createRow(title, createElement('select', properties, ...createOptions(choices, value)));
  }
  const options = Object.entries(choices).map(([choice, text]) =>
    createElement(
      'label',
      {},
      createElement('input', {
        id: action.name + key + choice,
        type: 'radio',
        name: action.name + key,
        value: choice,
        checked: choice === value,
        onchange: () => select(choice),
      }),
      text,
    ),
  );
  return createRow(title, createElement('div', { className: 'options' }, ...options));
}

/** Creates a control for choices without a current value. It runs the action at each selection. */
function createChoices({ name, title }, { key, choices }) {
  if (fitInRow(choices)) {
    const buttons = Object.entries(choices).map(([choice, text]) =>
      createButton(name + choice, text, () => runAction(name, { [key]: choice })),
    );
    return createRow(title, createElement('div', { className: 'buttons' }, ...buttons));
  }
  const options = [createElement('option', {}, 'Choose …'), ...createOptions(choices)];
  const dropdown = createElement('select', { id: name, ariaLabel: title }, ...options);
  dropdown.onchange = () => {
    runAction(name, { [key]: dropdown.value });
    dropdown.selectedIndex = 0;
  };
  return createRow(title, dropdown);
}

function createInput(action, { key, choices, value, label }) {
  const id = action.name + key;
  const currentValue = typedValues.get(id) ?? value;
  const properties = {
    id,
    name: key,
    ariaLabel: label ?? action.title,
    oninput: ({ target }) => typedValues.set(id, target.value),
  };
  return choices
    ? createElement('select', properties, ...createOptions(choices, currentValue))
    : createElement('input', { ...properties, value: currentValue });
}

function createForm(action, ...children) {
  const onsubmit = (event) => {
    event.preventDefault();
    runAction(action.name, Object.fromEntries(new FormData(event.target)));
  };
  return createElement(
    'form',
    { onsubmit },
    ...children,
    createElement('button', { className: 'button' }, 'OK'),
  );
}

function createControl(action) {
  const { name, title, fields } = action;
  const [field] = fields;
  if (!field) {
    return createButton(name, title, () => runAction(name));
  }
  const areSettings = fields.every(({ isSetting }) => isSetting);
  if (fields.length === 1) {
    if (areSettings) {
      return createSetting(action, field, title);
    }
    if (field.choices) {
      return createChoices(action, field);
    }
    return createRow(title, createForm(action, createInput(action, field)));
  }
  const rows = fields.map((item) =>
    areSettings
      ? createSetting(action, item, item.label)
      : createRow(item.label, createInput(action, item)),
  );
  return createSection(name, false, title, ...(areSettings ? rows : [createForm(action, ...rows)]));
}

const createControlWithNote = (action) => [
  createControl(action),
  action.note && createElement('p', { className: 'note' }, action.note),
];

onWorldChange((previous) => {
  // Replaces the controls only if one has changed, so as not to disturb the one in use.
  if (JSON.stringify(previous?.groups) === JSON.stringify(world.groups)) {
    return;
  }
  const { id } = document.activeElement;
  getById('actions').replaceChildren(
    ...world.groups.map(({ title, isOpen, actions }) =>
      createSection(
        title,
        isOpen,
        title,
        createElement('div', { className: 'card' }, ...actions.flatMap(createControlWithNote)),
      ),
    ),
  );
  // Restores the focus, because the focused element has been replaced.
  document.getElementById(id)?.focus();
});
