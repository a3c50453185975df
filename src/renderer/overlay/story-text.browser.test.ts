import { expect, it } from 'vitest';
import { setStoryText } from './story-text';

it.each([
  ['a <b>bold</b> and <i>soft</i> word', 'a <b>bold</b> and <i>soft</i> word'],
  ['<c=#ff0000>red</c>', '<font color="#ff0000">red</font>'],
  ["<span style='color:red'>red</span>", '<font color="red">red</font>'],
  ['one<br>two', 'one<br>two'],
  ['I <3 you & <sigh> tea', 'I &lt;3 you &amp; &lt;sigh&gt; tea'],
  ['<img src=x onerror=alert(1)>', '&lt;img src=x onerror=alert(1)&gt;'],
  ['<b onclick="alert(1)">b</b>', '<b>b</b>'],
  ['&lt;b&gt;', '&lt;b&gt;'],
])('writes %s', (text, markup) => {
  const element = document.createElement('p');
  setStoryText(element, text);
  expect(element.innerHTML).toBe(markup);
  setStoryText(element, text, true);
  expect(element.textContent).toBe(text);
});
