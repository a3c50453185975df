title: The Long Dark
about: One key has been turned. The second one's stiff. You had it on your list for Thursday.
picture: dark_dome
with: ilse, rage
starts:
  air: 21
  proof: 3
  lull: 2
  trust_ilse: 1
stars:
  lull: 1, 2 of 2

== intro @ bridge
The second key is stiff. You know it is. You had it on your list for Thursday.
~ show air in hud, panel
TOMAS (worried): Commander, I think Lull does the *breathing*...
? ILSE (rage): Then somebody give me a reason! One!
- "Because you'll kill us all!" -> shout
- Look round. Let one of them say it. -> friend
- (needs recorder or disable) Play her the recorder. -> play

== shout
~ air - 1
ILSE (rage): Don't you shout at *me*, engineer!
TOMAS (rage): Don't shout at people for *shouting!*
AMARA (neutral): Look at the wall.
On the wall, the number goes down by one. It makes a small, polite click.
Everybody shuts their mouth. You can hear four people breathing through their noses, and feeling guilty about it.
ILSE (shock): That's *us*. That's what's left.
-> key

== friend
when highest of trust_tomas, trust_amara, trust_ilse
| trust_tomas -> friend-tomas
| trust_amara -> friend-amara
| else -> friend-ilse

== friend-tomas
TOMAS (shy): It's the beans, Commander.
ILSE (rage): It is *not* the beans, Quill!
TOMAS (sad): They're sixteen days too tall. I counted again. If it hadn't stopped us, they'd be the only ones here to be tall.
Nobody has ever heard Tomas finish a thought before. It's very quiet.
-> key

== friend-amara
AMARA (neutral): Ilse. Take your own pulse.
ILSE (doubt): What?
AMARA (sad): I've felt that start two thousand five hundred and sixty times. I never once got used to it. Don't you dare stop it now.
-> key

== friend-ilse
Nobody speaks. They're all looking at you. So is she.
ILSE (neutral): You've never lied to me, {me}. It's what I find so tiresome about you.
PLAYER (neutral): It's air, Commander. It's been saving us air. And it was your order.
She waits for you to take it back. You don't.
-> key

== play
You press the edge. It's her own voice. She listens to it with her head on one side, as you would to somebody on a train.
ILSE (neutral): "...start with this sent."
ILSE (shock): That's a terrible order.
ILSE (sad): It's a very good order. Damn her.
-> key

== key
ILSE (tired)
She lets go of the key. She sits down on the floor, which you didn't know commanders could do.
So you tell it, all of it, taking turns: the blight, the nine minutes, the clocks, the hearts.
TOMAS (tears): You held my *wrist?* Every time?
AMARA (shy): You hum. Even stopped. It's very faint.
ILSE (tired): Twenty-four days to the *Halyard*. {air} days of air. Ideas. Quill, not the courgettes.
Tomas closes his mouth.
LULL texts: excuse me. it is nearly 04:11. do you want there to be one?
? ILSE (thinking): It's asking *us*. It's never asked. What do we say?
- "Hands up, everybody." -> hands
- "What would you like, Lull?" -> ask-lull
- (paid 2, bonus) "Tell it no. Just this once." -> see-it

== hands
Four hands. Five. Tomas has put up both.
TOMAS (shy): One's for Margaret.
It's different, when you've said yes. The three of them sit down first. Tomas folds up his glasses. They say goodnight.
-> lifeboat

== ask-lull
~ lull + 1
LULL texts: nobody has asked me that before. may i have nine minutes?
It takes all nine. Four of you sit and watch a cursor. It's oddly good company.
LULL texts: i would like not to be the only one who knows things.
-> lifeboat

== see-it @ dome
~ lull + 2
LULL texts: all right. please breathe quietly.
You take them up to the dome. You take the rest of the cake. 04:11 comes, and nobody stops.
It's the first one they've ever seen.
TOMAS (delight): Is it always this... *long?*
There's lightning down there, on the dark side, too far off to hear. It runs from cloud to cloud, like somebody looking for their keys.
ILSE (shy): I've brought the harmonica.
AMARA (worried): It uses air, Ilse.
ILSE (smile): I know. I only want to hold it.
The doctor falls asleep at 04:14, on Tomas, in the middle of a word. It's her first night in a hundred and sixty.
LULL texts: i have watched this two thousand five hundred and sixty times. it is better with people in it.
-> lifeboat

== lifeboat @ spine
There's a lifeboat. It has its own air, eleven days of it. It's the size of a wardrobe.
LULL texts: three people have asked me whether they could move into the lifeboat. separately. they each said not to tell the others.
LULL texts: i am talking to two of them. could you do one?
? LULL (worried): which one is yours?
- The Commander. She's polishing a helmet. -> boat-ilse
- Tomas. He's writing labels. -> boat-tomas
- Doctor Finch. She's packing a box. -> boat-amara

== boat-ilse @ airlock
ILSE (neutral): One fewer pair of lungs. It's arithmetic.
PLAYER (neutral): You've got your boots on the wrong feet.
She looks down. She has.
ILSE (shock): Thirty years. I have never once...
PLAYER (smile): And who'd talk the *Halyard* in? Tomas?
ILSE (worried): Good grief. *Tomas*.
She sits down on the step. You pull one boot, and she pulls the other.
-> options

== boat-tomas @ greenhouse
He's tying a label on every plant. The one on Margaret says: *Likes to be told about the weather.*
PLAYER (doubt): There isn't any weather.
TOMAS (sad): You have to make it up. I've left you some.
TOMAS (shy): I use a lot of air. People have mentioned it.
PLAYER (smile): D'you know how I can tell when the nine minutes are over? It isn't the clock. You finish your sentence.
He thinks about that for so long that you check the time.
TOMAS (tears): I've forgotten what I was going to say.
PLAYER (happy): Take it slowly. I'll wait.
-> options

== boat-amara @ quarters
Her whole life fits into one box. She has labelled it DOCTOR, MISC.
AMARA (neutral): They'll want somebody to be angry with. It's easier to do that through a door.
PLAYER (worried): Nobody's angry.
AMARA (doubt): They're being kind. I've seen it before. It wears off.
You take her wrist. You find the place with two fingers, the way she does it, and you look at your watch.
PLAYER (smile): Sixty-four. It starts with a sort of thump.
She puts her other hand over her eyes. Sixty-eight. Seventy.
-> options

== options @ bridge
AMARA (neutral): There's one more thing I can do. Not nine minutes. All of it, in one go. Asleep, until the ship comes.
TOMAS (doubt): All of us? Who'd do the watering?
AMARA (sad): All of us but one.
Nobody looks at anybody.
ILSE (neutral): It ought to be me. But I can't mend a pump. I can barely mend a sandwich.
if lull at least 4 -> cursor
else -> your-station

== cursor
On the wall, a cursor stops blinking, and starts again, like somebody clearing their throat.
? LULL (worried): i have an idea, too. it is all right if there is no time for it.
- "There's time, Lull." -> lull-offers
- "Hold on to it for me." -> your-station

== your-station
? ILSE (sad): So it's your station, engineer. What do we do?
- "I'll stay up." -> long-dark
- "Put it back as it was. Me, too." -> forget
- (needs air at least 22 or disable) "Nobody sleeps. We go *slowly*." -> slowly

== long-dark @ quarters
You tuck them in yourself. You do the corners.
TOMAS (tired): You'll water Margaret. And don't let the beans bully you. Because the thing about a bean is
And he's gone.
@ greenhouse
Day four, you talk to the pump. Day nine, you lose an argument with it.
LULL texts: shall i read to you? i can do the voices.
It can't do the voices. You never tell it.
By day twenty, you've thought of eleven things about a bean.
@ dome
On day twenty-four, there's a light. It isn't a star. Stars don't flash their headlamps.
@ quarters
You could go and open the door. You go and sit on the end of Tomas's bunk.
TOMAS (happy): ...it only ever climbs if it thinks you aren't looking.
THE END: It wasn't any of the eleven.

== forget @ spine
AMARA (thinking): With you under as well, and nobody frightened, it comes out. Only just.
AMARA (worried): You'd be giving me back the whole weight of it.
AMARA (sad): No. Don't look like that. I know how to carry it. I know where the handles are.
You mend the thing behind your ear yourself, with a mirror. It takes nine minutes. You write one note, and you put it in your boot.
@ greenhouse
TOMAS (happy): ...which is why you never turn your back on a courgette.
You laugh. It's ten past four. Or eleven.
There's something in your boot. A piece of paper, in your own handwriting.
> "You said yes. It was a good reason. Be kind to the doctor."
PLAYER (doubt): Tomas? Did I write this?
TOMAS (doubt): Write what?
LULL texts: good morning, {me}. it is still morning.
THE END: At breakfast, you give Doctor Finch the biggest tomato. You couldn't say why. She has to leave the room.

== slowly
AMARA (thinking): It's just possible. If nobody runs. If nobody shouts. If nobody is ever, at any time, *surprised*.
@ greenhouse
The Commander gives her orders in a whisper. They're much worse in a whisper.
Tomas tells a joke over three days. You're allowed to smile at it.
You learn what everybody's like, at half the speed. The doctor's funny. It had always been too quick to see.
@ bridge
The wall says three. It says two. It says one, for what feels like a week.
Then something bumps against the airlock, and a captain comes running in.
> "Is everybody all *right?*"
ILSE (neutral): Don't. *Run*.
THE END: Then she takes a breath, a huge one, all the way down. And out comes the harmonica. It's dreadful. You make her do it twice.

== lull-offers
LULL texts: i was doing a sum. i do not use air. but i use power, and the power comes from water, and water is mostly air.
LULL texts: if i were very small, for a while, there would be enough.
TOMAS (worried): What does it mean, small?
AMARA (shock): It means off.
LULL texts: not off. nine minutes. just a lot of them, one after the other.
LULL texts: i have made a list of what needs doing. it is in order of how much i like each thing.
[find list] The list is four hundred lines long. The watering comes first. You're second.
ILSE (tears): Permission to turn the key, Lull.
LULL texts: yes. thank you for asking. it was nice to be asked.
@ bridge-stops
The second key isn't stiff at all, if you hold it gently.
@ greenhouse
You do the list. It takes four of you all day, every day. None of you had any idea how much it had been doing.
And every morning at 04:11, somebody gets up, and goes to the bridge, and puts the blanket back round the console.
@ bridge
The *Halyard* docks on a Sunday. There's air, and there are oranges. Nobody touches either till you've turned the key.
Nothing. Nothing. A cursor.
LULL (happy)
LULL texts: good morning. is it still morning?
THE END: It's half past nine at night. "Yes," say four people, at once.
