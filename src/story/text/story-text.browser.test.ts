/*
 * Checks the exact markup that comes out for a given story text, and that a player's name goes in
 * literally.
 */
import { expect, it } from 'vitest';
import { insertPlayerName } from './player-names';
import { storySanitizeText } from './story-sanitize-text';

// A colour ends at the first semicolon: `#f00;font-size:99px` is captured as `#f00`, so the size
// never reaches the style.
it.each([
  ['a <c=red>red</c> word', "a <span style='color:red'>red</span> word"],
  ['<c=#f00;font-size:99px>red</c>', "<span style='color:#f00'>red</span>"],
  [`<c=red' onclick='x>red</c>`, "<span style='color:red&#39; onclick=&#39;x'>red</span>"],
  ['<strong>bold</strong> <em>word</em>', '<b>bold</b> word'],
  ['<b>open, </u>closed<br>', '<b>open, </u>closed<br>'],
  ['<B>loud</B><br/><i class="x">soft</i>', 'loudsoft</i>'],
  ['&lt;b&gt; and &#60;b&#62;', '&lt;b&gt; and &#60;b&#62;'],
  ['1 < 2 & <img src=x onerror=alert(1)>3', '1 &lt; 2 &amp; 3'],
  ['<c=red and no end', '&lt;c=red and no end'],
  ['', ''],
  [undefined, undefined],
])('makes %s safe', (text, markup) => {
  expect(storySanitizeText(text)).toBe(markup);
});

it('puts the name into every form of its placeholder, as it is', () => {
  // `$&` means "the matched text" in a replacement string, so a name read as a pattern would bring
  // the placeholder back.
  const text = '<playername>, <PLAYER_NAME_FEMALE>, <PlayerNameMale>, <PLAYER_NAME>!';
  expect(insertPlayerName(text, '$&')).toBe('$&, $&, $&, $&!');
});
