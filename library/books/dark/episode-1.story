title: Nine Minutes
about: At 04:11, everybody on Tansy Station stops. You've begun to bring a book.
picture: dark_greenhouse
with: tomas, happy
stars:
  proof: 1, 2, 3 of 3
  lull: 1, 2 of 2

== intro @ greenhouse
At 04:11, everybody on Tansy Station stops.
They don't fall over. They just stop. Tomas has a teaspoon halfway to his mouth. The tea goes on steaming.
TOMAS (happy)
At 04:20, the teaspoon arrives.
TOMAS (happy): ...which is why you never turn your back on a courgette.
PLAYER (worried): Tomas, what time is it?
TOMAS (doubt): Ten past four? Eleven? Why, was I going on?
His watch says 04:11. So does the wall. Yours says 04:20, and you've had to set it sixteen times since yesterday.
On Tuesday, pump four gave you a shock that you could taste. Behind your ear, something the size of a lentil went *tick*, and died.
You all have one. It's called a tempo. It keeps you sleeping properly, in a place with sixteen sunrises a day.
Yours is dead. And now, once in every orbit, you're the only thing aboard that moves.
LULL texts: good morning, {me}. it is still morning.
? LULL: your pulse is raised. is something the matter?
- "Everybody stopped." -> lull-told
- "Bad dream." -> lull-dream
- "What did you see at 04:15?" -> lull-asked

== lull-told
~ lull + 1
LULL texts: i have no record of that.
LULL texts: i am sorry. that was a true sentence, and not a good one.
-> measure

== lull-dream
LULL texts: you were not asleep. but i will write down "dream". it is a nice word.
-> measure

== lull-asked
LULL texts: there have been two of those today. i only have notes on the second.
-> measure

== measure
You're an engineer. You don't panic. You measure.
An orbit takes ninety minutes, by the wall. So the next one's at 05:41.
At 05:41, Tomas stops in the middle of a sneeze. He looks like a man about to sing.
? PLAYER (thinking): Nine minutes. What would prove it?
- Put the teaspoon behind his ear. -> spoon
- Draw him a moustache. -> moustache
- (active, trait curiosity) Look where you're never let in. -> search

== spoon
At 05:50 he finishes the sneeze. The teaspoon flies off and rings against the pipes.
TOMAS (doubt): Was I... *wearing* that?
~ proof + 1
-> breakfast

== moustache
~ trust_tomas + 1
It's a good one. It has curls. He finishes the sneeze, and wears it all the way to breakfast.
ILSE (neutral): Quill. Your lip.
TOMAS (shock): That's not even my *pen!*
~ proof + 1
-> breakfast

== search @ spine
Down the reactor spine there's a panel nine. It's on no drawing, and you made the drawings.
Behind it is a notebook. Paper. Nobody up here has paper.
It's full of numbers, in four columns, with four sets of initials. One set is yours. They're heartbeats.
There are two thousand five hundred and sixty rows.
Since Tuesday, in your column, there aren't any numbers. There's one word, with a line under it.
> *Awake?*
~ proof + 2
You put it back. You put the panel back. You put all four screws back, and they're all sweating. No. That's you.
-> breakfast

== breakfast @ bridge
LULL texts: breakfast. attendance is encouraged.
ILSE (neutral): You're late, {me}. You're never late. I've set clocks by you.
TOMAS (smile): Have a tomato. This one's Margaret's daughter.
PLAYER thinks: I can't tell all of them. If I'm wrong, I'm mad. If I'm right, one of them's in on it.
? AMARA (thinking): You aren't sleeping. You could tell somebody why. It needn't be me.
- Tell the Commander. She has the keys. -> tell-ilse
- Tell Tomas. He'd believe anything. -> tell-tomas
- Tell Doctor Finch. She'll keep it quiet. -> tell-amara

== tell-ilse
~ ally = ilse
~ trust_ilse + 2
ILSE (neutral): Report.
You report. It takes ninety seconds. She doesn't interrupt, and she doesn't blink much.
ILSE (doubt): So my station is losing two hours and twenty-four minutes a day.
PLAYER (shock): That was quick. Did you do that in your head?
ILSE (worried): No. I didn't work it out at all. I just... had it.
-> note

== tell-tomas @ greenhouse
~ ally = tomas
~ trust_tomas + 2
TOMAS (delight): I *knew* it!
PLAYER (shock): You knew?
TOMAS (happy): Not *that*. But look at these beans! They're sixteen days taller than they've any right to be!
TOMAS (sad): I thought I was just very good at beans.
-> note

== tell-amara @ quarters
~ ally = amara
~ trust_amara + 2
AMARA (neutral): And how long does it last?
PLAYER (worried): Nine minutes. Every time.
AMARA (thinking): Every time.
She nods. She puts the cap on her pen. You've never known a doctor not to write something down.
-> note

== note @ greenhouse
At 17:41 it's pump four again. You mend it in the silence. No hum, no sneezing, no courgettes.
At 17:50 there's a note on your toolbox. Paper. Pencil. Small, tidy capitals.
> PLEASE STOP MOVING THINGS. TOMAS NOTICES.
PLAYER thinks: It wasn't there at 17:41.
PLAYER thinks: Somebody stood here. Behind me. While I was *whistling*.
? LULL: you are holding something. my cameras are not good at paper.
- Hide it in your boot. It's evidence. -> note-keep
- Write under it: WHO ARE YOU? -> note-reply
- "Lull. Who else is awake?" -> note-lull

== note-keep
~ proof + 1
It crackles. You spend the evening walking like somebody with a secret in one boot.
-> thread

== note-reply
~ replied = yes
You leave it on the toolbox with the pencil beside it, sharpened. It seems only polite.
-> thread

== note-lull
~ lull + 1
Nothing, for eleven seconds. For Lull, that's about a year.
LULL texts: i promised.
LULL texts: please do not ask me who. i am not sure how good i am at it.
-> thread

== thread
So there are two of you. And at 19:11 they'll all be in one room. It's the Commander's birthday.
{ally.name} finds you a reel of red thread in {ally.their} locker, and, off the bean frames, a little brass bell.
PLAYER (doubt): What's the bell for?
TOMAS (happy): It's for the mice.
PLAYER (doubt): We haven't got any mice.
TOMAS (delight): You *see?*
-> dome

== dome @ dome
There's a whole planet under the glass, with its back to the sun and not one light on.
ILSE (smirk): I said, no fuss.
TOMAS (happy): It isn't a fuss. It's a carrot.
It's a carrot cake, mostly carrot. There is one candle. Lull has given special permission for one candle.
AMARA (smile): Make a wish, Ilse.
@ dome-stops
19:11.
The Commander stops with her cheeks full of wish. The flame leans over, and stands up again.
You're quick. Thread round her wrist. Round Tomas's. Round the doctor's. The bell in the middle.
Now, if anybody moves, anybody at all, you'll hear it.
You sit down on the floor, and you watch three friends not breathing. No. Breathing. One breath. You count forty before the next.
Six minutes. Seven. You've had worse birthdays.
The bell rings.
You haven't moved. You look round. The Commander: still. Tomas: still. The doctor: still.
AMARA (neutral)
PLAYER (shock): One of you can hear me.
THE END: Doctor Finch blinks.
