title: Insufficient Address
about: Your first round as relief postman has forty houses, and one that isn't there until four o'clock.
picture: marrow_harbour
with: wren, smile

== intro @ harbour
There are forty houses on Marrow. There are forty-one pigeonholes.
WREN (happy): You're the relief! Good. Can you swim? It's only a question on the form.
She hands you the bag. On top lies a blue envelope, and it's wet.
> Mrs A. Pell, 1 Chapel Steps, at low tide.
PLAYER (doubt): I thought the chapel went under in the great storm.
WREN (neutral): It did. But she never told us that she'd moved.
? WREN (thinking): One comes every spring tide. I've never had the nerve. Would you?
- "The post is the post." -> ferryman
- Hold it up to the lamp first. -> lamp

== lamp
~ opened = yes
The paper is thin. There's a single line, and the handwriting leans the way that yours does.
> *Is it still raining up there?*
WREN (shock): That's an offence, that is. What does it say?
-> ferryman

== ferryman @ cave
The way to Chapel Steps goes through the cave. Brannock is sitting at its mouth with a watch in his hand.
BRANNOCK (neutral): Twenty minutes, and then the sea wants it back.
? BRANNOCK (worried): If she offers you tea, what do you say?
- "No, thank you." -> polite
- "Milk, no sugar." -> thirsty

== polite
BRANNOCK (smile): That's what the last one said. The first time.
-> steps

== thirsty
BRANNOCK (sad): Then I'll keep your supper warm. I've kept one for nineteen years.
-> steps

== steps @ chapel
The sea has stepped back like somebody holding a door. Seven stairs, green with weed. A gate. A letter box.
Its brass has been polished this morning.
You push the letter through. You don't hear it land.
if opened -> noticed
Something slides back out, quite dry, with a stamp on it.
-> reply

== noticed
A card slides back out. It says: *It's rude to read other people's post.* An envelope follows.
-> reply

== reply
PLAYER thinks: No street. No town. Just a name.
THE END: It's yours. The postmark is next Thursday's.
