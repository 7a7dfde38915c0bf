import './start.css';

export interface Notice {
  readonly title: string;
  readonly text: string;
  readonly action: string;
}

/**
 * A page in place of the application, drawn without any of it: it must show where the application could not start.
 * `act` is called once, at the tap; the answer changes the text under the title.
 */
export function showNotice({ title, text, action }: Notice, act: () => void): (text: string) => void {
  const page = document.createElement('main');
  page.className = 'notice-page';
  const add = <Name extends 'h1' | 'p' | 'button'>(name: Name, content: string) => {
    const element = document.createElement(name);
    element.textContent = content;
    page.append(element);
    return element;
  };
  add('h1', title);
  const sentence = add('p', text);
  sentence.setAttribute('role', 'status');
  const button = add('button', action);
  button.addEventListener('click', () => {
    button.disabled = true;
    act();
  });
  document.getElementById('root')!.replaceChildren(page);
  return (next) => (sentence.textContent = next);
}
