title: The Strawberry
about: Ninety-four days to grow, four seconds to eat, and nobody aboard knows anything.
picture: dark_greenhouse
with: tomas, shock

== intro @ greenhouse
Her name was Beatrice. She was the size of a thumbnail, and she'd have been ripe on Sunday.
TOMAS (sad): They left the stalk, {me}. They left it on a little *napkin*.
LULL texts: my camera was facing the beans. they are more active.
TOMAS (thinking): The beans! They lean towards any light. All night long. They're practically taking notes!
You look. Two hundred bean plants lean at the ceiling lamps. Six, by the door, lean at about the height of a pocket.
? PLAYER (thinking): Who stands here in the dark, for hours, with a torch?
- Ask Lull who borrows batteries. -> batteries
- Look at the napkin. -> napkin

== batteries
LULL texts: that is confidential.
LULL texts: unrelated: the commander has very good night vision for somebody who needs so many batteries.
-> bridge

== napkin
It has been folded in three, with the corners tucked in.
TOMAS (shock): Hospital corners! There's only one person up here who does hospital corners!
-> doctor

== doctor @ quarters
AMARA (neutral): It's my napkin. It isn't my strawberry.
AMARA (thinking): Somebody knocked at four this morning, to ask if one can choke on a very small seed.
PLAYER (shock): Who?
AMARA (smirk): I can't tell you that. I can tell you that she saluted.
-> bridge

== bridge @ bridge
ILSE (neutral): Engineer. Is something broken?
There's one very small seed on her collar.
? ILSE (doubt): You're staring.
- "Commander, you're under arrest." -> arrest
- "What did it taste like?" -> taste

== arrest
ILSE (smirk): On the word of a vegetable.
PLAYER (neutral): Of six vegetables.
ILSE (sad): I went every night, just to look. My mother grew them. Last night it came off in my hand.
-> verdict

== taste
~ kind = yes
She says nothing for so long that the sun comes up.
ILSE (sad): Sour. It wasn't ready. It tasted exactly like my mother's garden, where I never waited either.
-> verdict

== verdict @ dome
She tells him herself. He listens with his arms folded, and then he goes away and comes back with a pot.
TOMAS (neutral): Ninety-four days. You'll water it. You'll talk to it. Its name is Gerald.
if kind -> thanks
THE END: She salutes. It isn't clear which of them.

== thanks
ILSE (smile): The engineer gets half.
THE END: By Friday, all two hundred beans are leaning towards Gerald.
