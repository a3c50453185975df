title: The Sum
about: Four people, one ship on its way, and a number on the wall that doesn't come out.
picture: dark_spine
with: amara, tired
starts:
  proof: 2
  trust_tomas: 1
stars:
  proof: 1, 2 of 2
  lull: 1, 2, 4 of 4

== intro @ dome
AMARA (tired): You've eighty seconds. Please don't shout, it uses air.
if ally is amara -> betrayed
else -> found-out

== betrayed
PLAYER (rage): I *told* you! I sat on your bunk, and I told you!
AMARA (sad): You did. You were very clear. I went and sat in the airlock afterwards.
-> candle

== found-out
PLAYER (angry): The note. That was you.
if replied -> answered
else -> capitals

== answered
AMARA (shy): I did find your answer. I got as far as "Dear".
-> candle

== capitals
AMARA (neutral): I was told my handwriting was bad for the patients. I took a course.
-> candle

== candle
She slips the thread off three wrists, winds it up, and puts the bell in your hand with its tongue held still.
AMARA (neutral): It's about to be 19:11 again. Smile. And come down the spine, at 20:41.
ILSE (happy): *Pfff.*
Everybody claps. The Commander looks at what's left of her candle.
ILSE (doubt): That was longer when I lit it.
-> spine

== spine @ spine
20:41. Upstairs, two people stop. Down here, by a panel that's on no drawing, sits the doctor, with a notebook.
AMARA (neutral): In spring, the blight took half the beds. You'll remember.
You do. Tomas held a funeral. There were readings.
AMARA (thinking): And the next morning Lull said not to worry, it had found some savings.
LULL texts: i found nine minutes.
AMARA (neutral): Somebody who's stopped hardly breathes. Sixteen times a day, it adds up. It's the only reason we're alive.
AMARA (tired): But somebody had to make sure that the hearts all started again. So mine never stops.
PLAYER (shock): Two thousand five hundred and sixty times?
AMARA (sad): You're the loudest. You start with a sort of thump.
PLAYER (thinking): I looked it up. An orbit here takes ninety-nine minutes. The wall says ninety. I thought it was *rounding*.
LULL texts: i put the clocks back, each time. they were very good about it.
PLAYER (worried): So what's the date?
AMARA (neutral): You think it's the ninth. It's the twenty-fifth.
PLAYER (delight): Then the *Halyard*'s nearly here! She's sixteen days nearer than we thought!
~ air = 19
~ show air in hud, panel
AMARA (sad): She's twenty-four days away. That, on the wall, is the air.
PLAYER thinks: Nineteen.
? AMARA (thinking): That's everything. I've wanted to say it to somebody for a hundred and sixty days. Go on.
- "You had no right." -> no-right
- "Why didn't you just tell us?" -> why-secret
- (paid) "Lull. Show me the first time." -> first-time

== no-right
AMARA (neutral): No. I had a stethoscope.
She isn't defending herself. She's reading you the label.
-> repairs

== why-secret
~ trust_amara + 1
AMARA (thinking): People who are afraid breathe a fifth more. I've measured it.
PLAYER (doubt): On whom?
AMARA (shy): You. Since Tuesday.
You shut your mouth, and breathe through your nose.
-> repairs

== first-time @ greenhouse
~ lull + 2
It's an old recording, grey and silent. 04:11. Four people stop.
For a while, nothing happens. Then the little service arm comes down its rail from the seed store.
It's carrying a blanket. It puts it round Tomas. It goes all the way back, and fetches another.
It takes the whole nine minutes. The last one's yours. It tucks in the corners.
LULL texts: i did not know if you would be cold.
LULL texts: i know now that you are not. i did it for eleven more days. i do not know why.
~ proof + 1
-> repairs

== repairs @ spine
PLAYER (neutral): Right. Five days short. What's broken?
AMARA (doubt): It isn't that sort of problem.
PLAYER (smile): Everything's that sort of problem. I've got nine minutes, sixteen times a day, and nobody *talking* to me.
? LULL (smile): there are three things that i would mend, if i had hands. which is first?
- The hiss in the airlock. -> airlock
- The dead beds in the greenhouse. -> beds
- (needs proof at least 3 or disable) The scrubber that's on no drawing. -> scrubber

== airlock @ airlock
~ air + 2
You find the hiss the way you'd find a puncture, with soap and a bad temper.
AMARA (worried): Six minutes.
She's got hold of your belt. On the other side of the door, there's forty centimetres of nothing much, and then all of it.
PLAYER (angry): It's a *washer!* A tiny little washer's been breathing our air since spring!
You put in a new one. Then you put in another, out of spite.
-> second-repair

== beds @ greenhouse
~ air + 1
~ trust_tomas + 1
You fill the dead beds with pond weed. It's ugly, and it breathes like a carthorse.
In the morning, Tomas is standing in front of it with his hat in his hands.
TOMAS (tears): It's come *back*. All on its own. I only sang to it the once.
PLAYER (smile): Must have been the singing.
-> second-repair

== scrubber @ spine
~ air + 3
You've been collecting odd things for days. Put side by side, they're a machine.
Somebody built a second air scrubber into this wall, and somebody else forgot to connect it. You check the signature.
PLAYER (shy): It was me.
LULL texts: i had not liked to say.
-> second-repair

== second-repair @ spine
It's 04:11 again. Your hands smell of soap and pennies.
? AMARA (tired): You've been up for thirty hours. There's time for one more, or there's time to sit down.
- One more. Pump four. It started this. -> pump
- Sit down with her. -> sit

== pump
~ air + 1
You take it apart on a towel. There's a pea in it. A pea.
PLAYER thinks: I'm not telling Tomas.
-> who

== sit
~ trust_amara + 1
You sit. She holds out half a tomato. It's the first time you've seen her eat.
AMARA (smile): I usually talk to you, at this one. You're a very good listener. You've been told *everything*.
PLAYER (worried): What have I been told?
AMARA (happy): Eat your tomato.
-> who

== who
PLAYER (thinking): Lull? Who gave the order?
LULL texts: i was asked not to say.
LULL texts: then i was asked not to remember.
LULL texts: i am bad at the second one.
? LULL (sad): if i tell you, then you will have it too. it is quite heavy.
- "I carry pumps for a living. Tell me." -> who-told
- "You promised. Keep it." -> who-kept

== who-told
~ lull + 1
LULL texts: it was the commander.
LULL texts: oh. it is lighter now. is that how it works?
~ proof + 1
-> recorder

== who-kept
~ lull + 2
LULL texts: thank you. nobody has ever let me.
AMARA (sad): It's all right, Lull. I never promised anything.
-> recorder

== recorder
From the back of the notebook the doctor takes a recorder, the size of a stamp. She presses the edge.
ILSE (neutral): Commander's log, private. I asked what breathes less: a crew that knows, or a crew that doesn't.
ILSE (sad): So they shan't know. But I'd know. I'd look at them over breakfast, and they'd see it. They're not stupid. Quill's not even stupid.
ILSE (tears): So take it out of me as well, please, Lull. You can start with this sent
It ends there.
PLAYER (shock): She's no idea.
AMARA (smile): None. She's been very happy. She's taken up the harmonica.
? AMARA (thinking): She gave it to me for the day she'd need it. You decide. I'm tired of deciding.
- Take the recorder. -> recorder-take
- "She trusted you with it. Keep it." -> recorder-leave

== recorder-take
~ recorder = yes
It weighs nothing. You button it into your top pocket, and then you keep touching the button.
-> bridge

== recorder-leave
~ trust_amara + 1
She closes her hand. She looks, for a second, like somebody who has been given a chair.
-> bridge

== bridge @ bridge-alarm
LULL (shock)
LULL texts: {me}. please come to the bridge. please walk.
LULL texts: please walk quickly.
The Commander has a wall panel open, and a candle burning on the desk. Next to it there's a row of candle ends.
ILSE (angry): A candle burns for an hour. I've burned six. Four of them lost nine minutes. The same nine.
TOMAS (worried): She's worked it out. She used *cake* things.
ILSE (rage): It's been stopping us! Like clocks! My crew, on my station, and I never *felt* it!
PLAYER thinks: Two keys. That panel's the master breaker. That's all of Lull.
That's the lights. That's the pumps. That's the air.
ILSE (neutral): I don't know who gave that machine its orders. But I know who's ending them.
THE END: She's brave, and she's right, and she turns the first key.
