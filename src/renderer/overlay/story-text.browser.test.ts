import { expect, it } from 'vitest';
import { setStoryText } from './story-text';

const coloured = (colour: string, text: string) => `<font style="--colour: ${colour};">${text}</font>`;

it.each([
  ['a <b>bold</b> and <i>soft</i> word', 'a <b>bold</b> and <i>soft</i> word'],
  ['<c=#ff0000>red</c>', coloured('#ff0000', 'red')],
  ["<span style='color:rgb(255, 0, 0)'>red</span>", coloured('rgb(255, 0, 0)', 'red')],
  ["<span style='color:red'>left open", coloured('red', 'left open')],
  ['<c=red; font-size: 90px>red</c>', coloured('red', 'red')],
  ['one<br>two', 'one<br>two'],
  ['I <3 you & <sigh> tea', 'I &lt;3 you &amp; &lt;sigh&gt; tea'],
  ['<img src=x onerror=alert(1)>', '&lt;img src=x onerror=alert(1)&gt;'],
  ['<b onclick="alert(1)">b</b>', '&lt;b onclick="alert(1)"&gt;b'],
  ['&lt;b&gt;', '&lt;b&gt;'],
])('writes %s', (text, markup) => {
  const element = document.createElement('p');
  setStoryText(element, text);
  expect(element.innerHTML).toBe(markup);
  setStoryText(element, text, true);
  expect(element.textContent).toBe(text);
});
