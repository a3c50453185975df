title: Five Minutes
about: You have won five minutes with Earth. Somebody else needs them more, and would never say so.
picture: dark_quarters
with: amara, shy

== intro @ quarters
Once a month the big dish points at Earth, and one of you gets five minutes. Tonight it's you.
AMARA (shy): I was only passing. Is this a bad time?
PLAYER (doubt): Mine is the last cabin. There's nothing to pass.
AMARA (smile): Then I'm here about your blood pressure.
LULL texts: she has been outside your door for nineteen minutes.
PLAYER thinks: She has brushed her hair. For a call that isn't hers.
AMARA (sad): It's my father's birthday. He won't notice. He thinks I'm still at school.
AMARA (neutral): Forget I said it. Who are you calling?
You haven't decided. That's the embarrassing part.
-> dome

== dome @ dome
The dome is cold. Earth hangs in it like a lamp that somebody left on for you.
TOMAS (happy): Dish is warm, line is clear. Whose number am I dialling?
AMARA (worried)
? PLAYER (thinking): Five minutes. One number.
- Give her the call. -> give
- (paid 1) Stay, and call him together. -> together

== give @ dome
~ warmth + 1
PLAYER (smile): Hers. I'd only have ordered a pizza.
AMARA (shock): You can't. You waited eleven months.
You wait outside. Through the glass you watch her sing, badly, all the way to the end.
? AMARA (tears): He asked if I'd done my homework.
- "And have you?" -> homework
- "What were you singing?" -> song

== homework
AMARA (smirk): I said that I'm stuck on the planets.
-> draw

== song
~ warmth + 1
She sings it again, just for you. It doesn't get any better. You ask for the second verse.
-> draw

== draw
LULL texts: the draw for next month has been held early. you won. please do not audit me.
if warmth at least 2 -> company
THE END: In the morning there is real coffee outside your door, and nobody passing.

== company
THE END: In the morning there are two cups of real coffee outside your door, and somebody who isn't only passing.

== together @ dome
~ warmth + 2
PLAYER (smile): Her father's. And bring a second chair.
The old man peers out of the screen, past his daughter, straight at you.
AMARA (shy): Dad, this is a friend from school.
He says she never stops talking about you. He says it twice.
AMARA (worried): He's very confused. He says that about everybody.
LULL texts: he does not.
THE END: The dish turns away. Neither of you gets up, and the Earth sets twice more.
