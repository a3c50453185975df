/*
 * Checks in a browser how `setStoryText` turns story text into elements: it compares the resulting
 * markup of each case, then writes the same text raw into the same element and expects it back
 * unchanged.
 */
import { expect, it } from 'vitest';
import { setStoryText } from './story-text';

const coloured = (colour: string, text: string) =>
  `<span class="coloured" style="--colour: ${colour};">${text}</span>`;

// In the case with crossed tags, the closing "i" ends the "b" inside it too, so "three" comes out
// plain and the late closing "b" vanishes.
it.each([
  ['a <b>bold</b> and <i>soft</i> word', 'a <b>bold</b> and <i>soft</i> word'],
  ['<c=#ff0000>red</c>', coloured('#ff0000', 'red')],
  ["<span style='color:rgb(255, 0, 0)'>red</span>", coloured('rgb(255, 0, 0)', 'red')],
  ["<span style='color:red'>left open", coloured('red', 'left open')],
  ['<c=red; font-size: 90px>red</c>', coloured('red', 'red')],
  ['one<br>two', 'one<br>two'],
  ['<i>one <b>two</i> three</b>', '<i>one <b>two</b></i> three'],
  ['I <3 you & <sigh> tea', 'I &lt;3 you &amp; &lt;sigh&gt; tea'],
  ['<img src=x onerror=alert(1)>', '&lt;img src=x onerror=alert(1)&gt;'],
  ['<b onclick="alert(1)">b</b>', '&lt;b onclick="alert(1)"&gt;b'],
  ['<span class="x">s</span>', '&lt;span class="x"&gt;s'],
  ['&lt;b&gt;', '&lt;b&gt;'],
  ['10&nbsp;000', '10&nbsp;000'],
  ['O&#39;Brien, &quot;the boss&quot;', `O'Brien, "the boss"`],
])('writes %s', (text, markup) => {
  const element = document.createElement('p');
  setStoryText(element, text);
  expect(element.innerHTML).toBe(markup);
  setStoryText(element, text, true);
  expect(element.textContent).toBe(text);
});
