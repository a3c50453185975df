title: What the Lamp Burns
about: Your grandmother is dead. She's also forty, and she'd like to know which poem you read.
picture: marrow_lamp
with: hesper, smile
stars:
  trust: 1, 2, 3 of 3
  kept: 1, 2, 3 of 3

== intro @ lamp
Odile arrives at the top of the stairs in one boot.
if promised -> broken
else -> caught

== broken
ODILE (angry): You promised.
PLAYER (shy): I had my hand on my ear.
-> hesper

== caught
ODILE (angry): I said, stay in bed.
HESPER (smirk): You say it every year, dear. It's how they know to get up.
-> hesper

== hesper
PLAYER (shock): She's dead. I was there. I read the poem.
HESPER (delight): Which one?
PLAYER (sad): The heron.
HESPER (happy): Oh, good. She couldn't stand the one about the harbour bar.
PLAYER (doubt): "She"?
HESPER (neutral): I'm not your grandmother, love. I'm what she paid.
The beam comes round, and she's solid. It moves on, and she's a coat with a view through it.
ODILE (tired): Coming to Marrow is free. It's leaving that costs.
HESPER (neutral): The boat takes what you learned here. Every face, every stair. The lamp burns it, and we get our year of light.
PLAYER (worried): And she left.
HESPER (sad): At forty, with your mother under this coat. She was sick over the side. When she stood up, she'd never heard of us.
? HESPER (thinking): You've three questions in your face. Pick one, I fade at breakfast.
- "How often have I been here?" -> often
- "Why does it have to burn?" -> why
- (paid 2, bonus) "Show me the day she left." -> day

== often
~ kept + 1
ODILE (neutral): Seven times.
HESPER (smirk): Eight. She isn't counting this one, in case it goes badly.
PLAYER thinks: The boots. The loose board. The soup.
HESPER (happy): There are seven of you in that glass. On a quiet night I can hear you disagreeing.
-> fog

== why
HESPER (worried): Put your hand flat on the window.
You do. On the other side, the fog puts something flat against it too.
HESPER (neutral): That's why.
-> fog

== day
~ heard_hesper = yes
~ kept + 2
@ harbour
She takes your wrist, and it's a mild evening on the quay, with a moon, and her coat is new.
A young man is holding her suitcase with both arms. No beard yet. You know him by the ears.
HESPER (smile): It's two weeks, Brannock. I'll write to you before I've sat down.
He says he'll wait right here. She says he'll get wet.
The boat clears the rocks. She turns to wave, and you see her wonder who that boy is, with the ears.
She waves anyway. She was nicely brought up.
@ lamp
HESPER (sad): He took over the ferry that winter. He's been looking at the passengers ever since.
HESPER (tears): I did have that letter written, you know. In my head. It's where I kept everything.
-> fog

== fog
HESPER (neutral): One year the ferry came in empty. The lamp went low, and the fog got in.
ODILE (sad): The baker forgot bread. We laughed. Then he forgot that he had a daughter.
HESPER (sad): So the schoolmaster took the boat out, and we had our light. The baker says good morning to her every day. He's always been polite.
The window turns grey, then white. Hesper goes with the dark: the coat, the silver, the earrings last.
-> morning

== morning @ kitchen
ODILE (tired): Boat's at dawn tomorrow. Be on it. You'll wake up on the mainland with a headache and a nice loaf.
PLAYER (angry): And you'll have your year.
ODILE (angry): Eight times I've told you to go home the *first* night. The less you learn, the less it takes!
ODILE (tired): What did you think the rudeness was for?
PLAYER (shy): I thought it was you.
ODILE (smirk): Some of it's me.
? ODILE (neutral): I've a lens to clean. And Wren's been up the path twice with no post. Who gets your day?
- Clean the lens with Odile. -> lens
- Go and see what's eating Wren. -> path

== lens @ lamp
~ trust + 1
You hold the ladder. She does the high glass with vinegar and a striped shirt.
PLAYER (doubt): Is that my shirt?
ODILE (neutral): Year three. You spilled soup on it and said, keep it, it's ruined.
It has been darned in four places.
? ODILE (shy): Year four, you asked me to dance, up here. There wasn't any music. You said that was a detail.
- "Was I any good?" -> lens-good
- Hold out your hand. -> lens-dance
- "Why did you never come with me?" -> lens-why

== lens-good
ODILE (smirk): You led. I was on a ladder.
-> lens-stops

== lens-dance
~ trust + 1
Once round the lens is eleven steps. She counts them aloud. By eight she's smiling.
ODILE (happy): Worse than I remembered.
-> lens-stops

== lens-why
~ trust + 1
ODILE (sad): You asked me to. Year six. I said, ask me again next year.
PLAYER (worried): And did I?
ODILE (neutral): You shook my hand and said, pleased to meet you.
-> lens-stops

== lens-stops
The lens stops turning. One breath. Two. Then it drags itself round again.
ODILE (worried): It's done that since Tuesday.
From the foot of the stairs, Wren shouts that the tide's out, and that there's a thing, and that it can't wait.
ODILE (neutral): You go. I'll stay and talk it round.
-> bakery

== path @ harbour
WREN (shy): I haven't got any post.
PLAYER (smile): I'd noticed.
WREN (worried): I've got a thing to tell you. It has to be where nobody goes, and that's only there till four.
She talks about limpets the whole way down. She knows a worrying amount about limpets.
-> bakery

== bakery @ harbour
The path runs past the bakery. A big man with flour in his eyebrows lifts his hat to Wren.
> "Good morning, miss." "Good morning, Mr Aldous."
The sign over his door says ALDOUS & DAUGHTER.
WREN (smile): He's asked everybody what that's about. Nobody likes to say.
She has his eyebrows. You walk the next hundred yards without finding anything to say either.
-> cave

== cave @ cave
The cave is dry, and somebody sweeps it. There's a desk, a lamp, and a typewriter under a tea towel.
Next to it, a ream of good cream paper: HARROW & PYKE, SOLICITORS.
PLAYER (shock): Those are my solicitors.
WREN (shy): Thank you. "Hereditament" took me a whole evening.
WREN (worried): I was twelve, the first time. I had your name off an old luggage label. I wrote that you'd won a holiday.
WREN (shy): Then it was a puffin survey. One year you were a piano tuner. You aren't, but you came.
PLAYER (angry): And this year my grandmother died.
WREN (tears): I'd never had a true one before. I typed it four times. I kept getting the paper wet.
A stone clicks. Odile is standing in the mouth of the cave.
ODILE (rage): Seven years I've been asking who writes those letters!
WREN (rage): And I've got a dad who calls me *miss*! Who else was coming, Odile? Who?
ODILE (shock)
Nobody has an answer. The sea tries one, and takes it out again.
? WREN (tears): Go on, then. You say it.
- "You stole seven years from me." -> stolen
- "You were twelve." -> twelve
- (needs letter is wren or disable) "Can I have my letter? Please?" -> please

== stolen
~ wren_friend = no
WREN (sad): Yes.
She doesn't say that she's sorry. You realise you'd have believed her.
-> tide

== twelve
~ wren_friend = yes
~ trust + 1
WREN (tears): And a half.
Odile takes off her oilskin and puts it round her, and does up all the buttons, slowly, to the top.
-> tide

== please
~ letter = read
~ wren_friend = yes
~ kept + 1
She unbuttons her cardigan. The envelope is warm. The first page is about soup. The second isn't.
> "The fog takes what's in your head. It can't take paint. Go and look at the baker's sign."
WREN (doubt): What's it mean?
PLAYER (thinking): I don't know yet. I think I was showing off.
-> tide

== tide
A wave comes in, has a look at the desk, and leaves with the tea towel.
ODILE (worried): Out. Now. *Leave* the typewriter, Wren.
Wren doesn't leave the typewriter.
@ harbour-horn
You're halfway over the rocks when the ferry sounds its horn.
ODILE (shock): That's for tomorrow. He never sounds before tomorrow.
Up on the hill the lamp goes dark. All three of you count, without meaning to. Five. Six. Seven.
It comes back on nine, the colour of weak tea.
WREN (worried): That won't see morning.
-> quay

== quay @ harbour
The whole village is on the quay. This time nobody's coiling anything.
They have packed your suitcase. Somebody has ironed your pyjamas.
BRANNOCK (sad): I'm sorry, {me}. There was a vote.
THE END: Thirty people step aside to make you a path. It only goes to the boat.
