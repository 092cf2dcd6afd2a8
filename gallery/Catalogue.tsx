import { useState } from 'react';
import { allExamples } from './allExamples';
import { type Choice, previewUrl } from './choice';

const sizes = [
  { width: 375, height: 812 },
  { width: 320, height: 568 },
];
const languages = { en: 'English', zhCN: '简体中文', zhHK: '繁體中文' } as const;
const phones = { android: 'Android', ios: 'iPhone' } as const;

const style = `
  body { font: 14px/1.5 system-ui, sans-serif; color: #1d232b; background: #f3f4f6; overflow: auto; }
  #root { display: block; }
  main { display: flex; gap: 32px; align-items: flex-start; padding: 24px; }
  nav { flex: none; width: 220px; height: calc(100vh - 48px); overflow: auto; }
  h2 { font-size: 12px; color: #69727e; margin: 16px 0 4px; }
  button { display: block; width: 100%; padding: 6px 10px; border: 0; border-radius: 8px; font: inherit;
    text-align: left; background: none; cursor: pointer; }
  button:hover { background: #e6e9ed; }
  button[aria-current='true'] { color: #0b66e4; background: #e9f1fe; }
  select { font: inherit; margin: 0 8px 8px 0; }
  iframe { flex: none; border: 1px solid #c9ced6; border-radius: 12px; background: #fff; }
`;

/** Lists all examples and shows the selected one on phones of two sizes. */
export function Catalogue() {
  const [choice, setChoice] = useState<Choice>({
    group: 'Dialogs',
    example: 'General pop-up',
    language: 'en',
    os: 'android',
  });
  const options = (names: Readonly<Record<string, string>>) =>
    Object.entries(names).map(([value, name]) => (
      <option key={value} value={value}>
        {name}
      </option>
    ));
  return (
    <main>
      <style>{style}</style>
      <nav>
        <select
          aria-label="Language"
          value={choice.language}
          onChange={({ target }) =>
            setChoice({ ...choice, language: target.value as Choice['language'] })
          }
        >
          {options(languages)}
        </select>
        <select
          aria-label="Kind of phone"
          value={choice.os}
          onChange={({ target }) => setChoice({ ...choice, os: target.value as Choice['os'] })}
        >
          {options(phones)}
        </select>
        {Object.entries(allExamples).map(([group, examples]) => (
          <section key={group}>
            <h2>{group}</h2>
            {Object.keys(examples).map((example) => (
              <button
                key={example}
                type="button"
                aria-current={choice.group === group && choice.example === example}
                onClick={() => setChoice({ ...choice, group, example })}
              >
                {example}
              </button>
            ))}
          </section>
        ))}
      </nav>
      {sizes.map((size) => (
        <iframe key={size.width} title={`${size.width} wide`} {...size} src={previewUrl(choice)} />
      ))}
    </main>
  );
}
