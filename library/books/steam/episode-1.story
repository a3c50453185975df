title: Eighteen Pleats
about: A dumpling takes eighteen pleats and eight minutes. A great deal can happen in eight minutes.
picture: saffron_stall
with: mireille, smirk

== intro @ tram
The last tram has gone. So has everybody else, except for one woman in a very good suit, without an umbrella.
MIREILLE (neutral): I once called your dumplings "adequate".
PLAYER (smirk): I had it framed.
MIREILLE (worried): I've been back eleven times. In a hat. I need to know how you do it.
-> lesson

== lesson @ stall
The kitchen was built for one. You both find that out at the same moment.
Her first dumpling looks like a dropped glove. Her second looks like the other one.
? MIREILLE (angry): It's *dough*. I have closed restaurants. Why won't it obey?
- Show her again, slowly. -> slowly
- Put your hands over hers. -> hands

== slowly
Pinch, fold, turn. At the ninth pleat you notice that she isn't watching the dumpling.
MIREILLE (smirk): Go on. I'm taking notes.
-> basket

== hands
~ hands = yes
Her fingers are cold from the rain. By the ninth pleat, they aren't.
MIREILLE (thinking): That was nineteen.
PLAYER (smile): I lost count.
-> basket

== basket
The lid goes on. The window clouds over, and the market goes out, lantern by lantern.
? MIREILLE (doubt): What does one do for eight minutes?
- "One doesn't lift the lid." -> wait
- "You have flour on your cheek." -> flour

== wait
You stand shoulder to shoulder and watch a basket. It's the best thing that you've seen all year.
-> dawn

== flour
MIREILLE (smile): I know. I put it there four minutes ago. I was beginning to think that you'd never notice.
The dumplings get fourteen minutes.
-> dawn

== dawn @ flowers
You walk her to the first tram. She writes something on the back of her ticket and tucks it into your apron.
if hands -> review
THE END: It says: "Promising. Will require a second visit."

== review
THE END: It says: "Warm hands. Five stars. Thursday?"
