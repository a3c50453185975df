title: Insufficient Address
about: Your first round has forty houses, and one that isn't there until four o'clock.
picture: marrow_harbour
with: wren, smile

== intro @ harbour
There are forty houses on Marrow. There are forty-one pigeonholes.
WREN (happy): You're the relief! Good. The scarf's the uniform. Can you swim? It's only a question on the form.
She hands you the bag. On top lies a blue envelope. It has been waiting for nineteen years, and it's still wet.
> Mrs A. Pell, 1 Chapel Steps, at low tide.
PLAYER (doubt): I thought the chapel went under in the great storm.
WREN (neutral): It did. So I wrote to her that we can't deliver, and I dropped that off the quay.
WREN (worried): She wrote back that we can. She writes every spring tide. She's very polite about it.
? WREN (thinking): I've never had the nerve to go down there. Would you?
- "The post is the post." -> post
- Hold it up to the lamp first. -> lamp

== post
WREN (shock): That's what it says over our door! I'd always taken it for a threat.
-> ferryman

== lamp
~ opened = yes
The paper is thin. There's a single line, and the handwriting leans the way that yours does.
> *Thank you for the tea.*
WREN (shock): That's an offence, that is. What does it say?
-> ferryman

== ferryman @ cave
The way to Chapel Steps goes through the cave. Brannock is sitting at its mouth with a watch in his hand.
BRANNOCK (neutral): Twenty minutes, and then the sea wants it back.
? BRANNOCK (worried): If she offers you tea, what do you say?
- "No, thank you." -> polite
- "Milk, no sugar." -> thirsty

== polite
BRANNOCK (smile): That's what the last relief said. The first time.
-> steps

== thirsty
~ tea = yes
BRANNOCK (sad): Then I'll keep your supper warm. I've kept the last relief's for nineteen years.
-> steps

== steps @ chapel
The sea has stepped back like somebody holding a door. Seven stairs, green with weed. A gate. A letter box.
Its brass has been polished this morning.
You push the letter through. You don't hear it land.
if opened -> noticed
else -> kettle

== noticed
"It's rude to read other people's post," says the card that slides back out. "But you're welcome."
-> kettle

== kettle
Behind the door, a kettle begins to sing.
if tea -> poured
PLAYER (worried): No, thank you!
The kettle stops. A card slides out, quite dry. It says: "The next time, then."
-> reply

== poured
PLAYER (shy): Milk, no sugar?
A spoon goes round in a cup. A card slides out, quite dry. It says: "I know, dear. You wrote to thank me."
-> reply

== reply
An envelope follows, with a stamp on it.
PLAYER thinks: No street. No town. Just a name.
THE END: It's yours. The postmark is next Thursday's.
