title: The Fare
about: Somebody has to pay for the light. The whole village has ironed your pyjamas.
picture: marrow_chapel
with: odile, sad
starts:
  trust: 3
  letter: sealed
stars:
  trust: 1, 2, 3 of 3

== intro @ harbour
As mobs go, it's a polite one. Somebody has knitted you a scarf.
The baker puts a warm loaf in your hands. "For the crossing," he says. "I don't believe we've met."
BRANNOCK (worried): Tide turns at six. I get you over the bar then, or not till next year.
ODILE (angry): Then there's till six. Put that suitcase down, Brannock.
? BRANNOCK (sad): I never took anybody who wanted to stay. Do you want to stay?
- "I want my seven years back." -> years
- "I want a minute to think." -> think
- (needs heard_hesper or hide) "She'd written to you, you know." -> written

== years
The man with the rope says, "Fair enough." Somebody at the back says, "Shush, Malcolm."
-> chapel

== think
~ trust + 1
A woman you've never seen says that you always have the chapel for thinking, and here's a flask.
ODILE (smirk): It was a whole hour, year five. You came out and asked for a sandwich.
-> chapel

== written
~ told_brannock = yes
PLAYER (sad): The whole letter. She had it in her head before the boat was past the rocks.
Brannock takes off his cap. He doesn't seem to know what to do with it then.
BRANNOCK (tears): Was it long?
PLAYER (smile): I think it was still going.
He nods for quite some time.
-> chapel

== chapel @ chapel
One dawn a year, the sea goes out far enough to give back the chapel. There are crabs in the font.
On the lectern, in a biscuit tin, lies a register. ARRIVED on the left, DEPARTED on the right.
You're in it eight times on the left and seven on the right.
Hesper is there once. Beside her name, in her own hand: *two weeks*.
PLAYER (thinking): You aren't in here at all.
ODILE (neutral): You've to go somewhere, to be in it.
ODILE (thinking): I've never seen a tram. You drew me one. I've a feeling you drew a bus.
? ODILE (sad): Ask me anything. You'll only lose it again.
- "What was I like, the first year?" -> first-year
- "What would you do, in my place?" -> your-place
- (paid, bonus) "Tell me about the best one." -> best-year

== first-year
ODILE (smirk): You'd won a holiday, and you wanted to speak to somebody about it.
PLAYER (shy): And the second?
ODILE (smile): You counted puffins. There aren't any puffins. You wrote that down, very neatly: *none*.
-> dimming

== your-place
~ trust + 1
ODILE (shock): Nobody's ever asked me that.
She thinks about it for as long as it takes a crab to cross the aisle.
ODILE (shy): I'd like to arrive. Just once. All I've ever been is what people arrive at.
-> dimming

== best-year
~ trust + 2
[harbour] ODILE (smile): Year six. The harbour froze, in *April*, and you were stuck here for nine days.
ODILE (happy): You taught the whole village a card game. Then you lost to all of us, in order of age.
ODILE (shy): On the ninth night you said, what if it never thaws.
PLAYER (smile): And?
ODILE (sad): And I went down in the dark with a spade, and broke the ice round the boat.
PLAYER (shock): *Why?*
ODILE (tears): You'd have been staying for the weather.
-> dimming

== dimming
The light on the hill goes out. You count eleven before it comes back.
when letter
| sealed -> letter-sealed
| wren -> letter-wren
| else -> sign

== letter-sealed
There's something stiff in your coat. The envelope. You'd managed to wait so well that you forgot it.
-> letter

== letter-wren
WREN (shy): You never said please. I'm counting it as said.
She's in the doorway, wet to the knees, holding out an envelope.
-> letter

== letter
~ letter = read
The first page is about soup. You turn it over.
> "If you're reading this, the lamp's going out, and Odile's being brave at you."
> "The fog took a girl out of the baker's head. It didn't take her off his sign. Think, you goose."
PLAYER (shock): It left the paint.
-> paper

== sign
PLAYER (thinking): The baker's sign. "And daughter."
PLAYER (shock): It took her out of his head. It left the paint.
-> paper

== paper
ODILE (shock): Fog can't read.
if wren_friend -> paper-labels
Wren is in the doorway. She has heard it all. She looks at you, and has an idea, and takes it away with her.
-> last-light

== paper-labels
WREN (delight): I have *so* many luggage labels.
-> last-light

== last-light @ lamp
There's somebody you have to see first. You take the stairs two at a time. The third from the top forgets to creak.
HESPER (tired): Mind the lens, love. I keep losing my hands.
She's mostly coat by now. She's holding her own sleeve, to be sure of it.
HESPER (shy): I paid for it, you know, and I never got to see it. The life. Hers. Was it any good?
? HESPER (sad): Nobody's ever come back and told me how it came out.
- "She laughed at her own jokes." -> life-jokes
- "She never went near the sea." -> life-window
- "She burned every cake she made." -> life-soup

== life-jokes
PLAYER (smile): She'd start laughing before she got to the end. None of us ever heard one all the way through.
HESPER (delight): But I *do* that!
PLAYER (happy): There was one with a bishop. We asked for it at the funeral. Nobody knew it.
HESPER (happy): Oh, it's *terrible*. He gets the duck home, and the duck says...
And she's off. You never find out what the duck says.
-> price

== life-window
PLAYER (thinking): But she kept a window open, at night. Even in January. My mother used to shout about the heating.
HESPER (tears): Which way did it face?
You have to think. You have to stand in that bedroom again, and find the door, and turn round.
PLAYER (tears): West.
HESPER (smile): West is us.
-> price

== life-soup
PLAYER (smile): The smoke alarm knew her by name. But there was one soup.
HESPER (doubt): What soup?
PLAYER (thinking): Every February. She said she'd no idea where she got it. Leek, and smoked...
You stop.
HESPER (tears): Haddock.
PLAYER (shock): You *kept* it.
HESPER (smile): Hands are stupid, love. They never hear that they've forgotten.
-> price

== price
HESPER (smile): Well, then. That was cheap.
HESPER (neutral): Now go down there and do what you like. And don't you dare be noble on my account.
-> last-call

== last-call @ harbour-horn
Six o'clock. Everybody's where you left them, a little damper. The lamp is the colour of weak tea.
PLAYER thinks: Somebody pays. Or nobody pays, and we find out what else can't read.
? BRANNOCK (worried): Last call.
- Get on the boat. Give them their year. -> pay
- (needs wren_friend or disable) "Wren? Fetch the labels." -> labels
- "Does it have to be me?" -> who-else

== who-else
Thirty people look at thirty pairs of boots.
? BRANNOCK (sad): Who else is there?
- (needs trust at least 4 or hide) "Odile. Go and see a tram." -> tram
- (needs told_brannock or hide) "You. Give me the wheel." -> wheel
- "Nobody. Put my case aboard." -> pay

== pay
Nobody cheers. The man with the rope carries your case as if it were asleep.
? WREN (tears): Quick! What do I tell you, next year?
- "Tell me to say yes to Odile." -> pay-yes
- "Tell me not to come." -> pay-never

== pay-yes @ ferry
You say it all aloud, in order, to keep it. Boots. Soup. Eleven steps round the lens.
At the rocks you still have nine things. At the buoy you have four.
Somebody on the quay is waving with both arms. You wave back. It seems only polite.
@ harbour
One year later, there's a woman on a quay who isn't pretending to be busy.
ODILE (shy): You won't know me. There's a question you once asked me. I've had a while to think.
PLAYER (smile): I'm so sorry. Have we met?
She holds out an envelope, with your handwriting on it. One word. You read it, and you look at her, and you say it.
THE END: "Yes," you say. And then: "Sorry. To what?"

== pay-never @ ferry
You say it all aloud, in order, to keep it. Boots. Soup. Eleven steps round the lens.
At the rocks you still have nine things. At the buoy you have four.
At the mainland you have a headache, and a nice loaf.
No letter comes that year, or the next. Wren gave her word, and it's costing her.
You do well. You get a second dog. You can't abide fog, and couldn't tell anybody why.
THE END: Every spring you buy a green toothbrush. At the till you always ask for two.

== labels @ harbour
WREN (delight): Everybody take a pencil! Write down what you can't do without! *Spelling doesn't matter!*
By nightfall there are labels on everything. DOOR. STOVE. The man with the rope has written ROPE, and then MALCOLM.
ODILE (worried): What do I put?
PLAYER (smile): What you'd want to be told.
She writes for a long time, and ties it to your wrist instead of hers.
@ lamp
At eight the lamp goes out. The fog comes up the stairs. It doesn't hurry. It knows it's expected.
@ kitchen
You wake in a kitchen. There's a woman asleep at the table. There's a label on your wrist.
> "You live here. You dance badly. The answer was always going to be yes."
@ harbour
Down in the village, a big man is reading his own apron.
> "The post girl is your daughter. She likes the crusts."
He's outside the post office before it opens, with a bag of crusts. He reads it every morning. Every morning, it's news.
THE END: And out of the dark glass, one by one, seven years walk home. You did tune that piano.

== tram
ODILE (shock): Me?
PLAYER (smile): Thirty-four years of this place. That ought to run a lamp for a while.
ODILE (worried): I won't know you.
PLAYER (smirk): You get used to it. I'm told I was insufferable.
ODILE (delight)
She laughs, and then she doesn't, and then she goes and gets her other boot.
@ ferry
She tries the left-hand bench. Then she moves to the right, to see what it's like.
@ lamp
That night the lamp is so bright that, on the mainland, the cockerels start.
You learn the lens. You learn the soup. It takes till March, and Malcolm is very brave about it.
@ harbour
One year later you're on the quay, coiling a rope that is already coiled.
ODILE (doubt): Hello. This is silly. I've won a holiday.
She has a small suitcase, and a tram ticket tucked into her hatband.
PLAYER (happy): Have you? Come up. There's soup.
@ kitchen
PLAYER (smile): Boots.
THE END: They're off before she's thought about it.

== wheel
BRANNOCK (doubt): I don't pay. I've never once got off, the other side.
PLAYER (thinking): And if he did? Fifty years of looking for one face. What would that burn like?
He looks up at the hill. He looks at the cap in his hands.
BRANNOCK (smile): She pulls to the left. The boat. Well. Everything here does.
@ ferry
He sits on the passengers' bench, with the loaf on his knees, and looks at the sea as if it were new.
On the mainland he steps off, and turns, and finds you fifty pence.
BRANNOCK (happy): Lovely crossing. D'you do this every day?
PLAYER (tears): Once a year.
@ lamp
The lamp on Marrow burns for eleven years without a blink. Odile says it hums.
He has taken a room above a dry cleaner's. The last tenant left a photograph of a woman in a green coat.
THE END: He's kept it up. He couldn't tell you why. He says good morning to it.
