title: Nobody Comes Here Twice
about: One boat a year, one passenger, and your name already sewn into the life jacket.
picture: marrow_ferry
with: brannock, neutral
stars:
  trust: 1, 2, 3 of 3
  kept: 1, 2, 3 of 3

== intro @ ferry
The ferry to Marrow runs once a year. You are the only passenger.
Somebody has already sewn your name into the life jacket.
BRANNOCK (neutral): Left-hand bench. You don't care for the right.
PLAYER (doubt): I've never been on this boat.
BRANNOCK (neutral): No. Course you haven't.
He pours tea from a flask. Milk, no sugar, and he fishes the bag out early. It's exactly how you take it.
? BRANNOCK (neutral): Mind. It's hot, and you never wait.
- "Who told you how I take my tea?" -> tea-ask
- Drink it. It's very good tea. -> tea-drink
- (passive) "I take two sugars," you lie. -> tea-lie

== tea-ask
~ tea = asked
BRANNOCK (thinking): You did.
He says it to the flask, not to you, and screws the lid back on.
-> crossing

== tea-drink
~ tea = hot
BRANNOCK (smile): Burnt your tongue?
PLAYER (shy): A bit.
BRANNOCK (smile): Every time.
-> crossing

== tea-lie
~ tea = sweet
He stirs in two sugars and watches you drink it. You get through half.
BRANNOCK (smirk): Half! That's your record.
-> crossing

== crossing
PLAYER thinks: He's mixed me up with somebody. That's all this is.
You read the solicitor's letter again. It is still four lines long and still absurd.
> "The late Hesper Voss. One lighthouse, with contents. A buyer is waiting. Kindly come and sign."
Your grandmother lived above a dry cleaner's for fifty-one years. She wouldn't even get on a pedalo.
PLAYER (thinking): Did you know her? Hesper Voss?
BRANNOCK (sad): Till she was forty.
PLAYER (doubt): And then?
BRANNOCK (neutral): Then she took the boat.
@ horn
The horn goes off right above you. Somewhere in the fog a lamp answers: light, dark, light.
Brannock counts the dark under his breath. He gets to five, and doesn't like it.
BRANNOCK (worried): It was four, last year.
-> harbour

== harbour @ harbour
There are about thirty people on the quay, all of them busy. One man is coiling a rope that is already coiled.
Nobody looks at you. They are working very hard at it.
A girl with a mailbag cracks first.
WREN (delight): You came! I mean, hello. Who are you? Hello.
WREN (shy): I'm Wren, I'm the post. You don't know me. That's fine. That's how it goes.
WREN (worried): Did the dog live?
You spent the whole of last April not telling anybody about the dog.
? WREN (worried): Sorry. It's only that I've been wondering for a year.
- "She lived." -> dog-lived
- "What dog?" -> dog-denied
- "Who have you been talking to?" -> dog-who

== dog-lived
~ wren_friend = yes
PLAYER (smile): She lived. Three legs, no regrets.
WREN (tears): Three! Oh, she'll be murder on corners.
Behind her, the man with the rope blows his nose.
-> letter

== dog-denied
WREN (sad): No. I wouldn't tell me either.
She writes something on the back of her hand. You read it upside down: *DOG. Don't push.*
-> letter

== dog-who
WREN (shy): You, mostly. You go on a bit, after the plum brandy.
PLAYER (doubt): I don't drink.
WREN (neutral): Not on the mainland, no.
-> letter

== letter
She digs in the mailbag and holds out an envelope. Your name, the island, *to be called for*.
It's your handwriting. It has the looped *g* that they tried to cure you of at school.
WREN (doubt): You said to hand it over the minute you landed. You also said you might not want it.
? WREN (thinking): So. Do you?
- Tear it open, here on the quay. -> letter-open
- Put it in your pocket, sealed. -> letter-sealed
- "Look after it for me." -> letter-wren

== letter-open
~ letter = read
> "You'll want to sell. Fine. But ask what the lamp burns, and see who looks at the floor."
> "P.S. Eat the soup."
PLAYER (shock): I didn't write this.
WREN (neutral): You said you'd say that. You said, if you say that, turn it over.
On the back, with the same looped *g*: "Stop arguing with Wren." There was a second page, too. The wind has it.
-> hill

== letter-sealed
~ letter = sealed
It weighs nothing. You feel it through your coat all the same.
WREN (shock): Huh. You've never been able to wait before.
PLAYER (doubt): Before what?
WREN (shy): Mind the seaweed! It's slippery. There's such a lot of it.
-> hill

== letter-wren
~ letter = wren
~ wren_friend = yes
WREN (shock): Me?
She buttons it inside her cardigan, over her heart, and then goes red about where she's put it.
WREN (smile): Nobody gets it. Not even you, unless you say please.
-> hill

== hill
The lighthouse is white as far up as a ladder goes. Above that, they've let the weather decide.
@ kitchen
Stove, table, two bowls. A woman in an oilskin is cutting bread as if it had said something.
ODILE (neutral): Boots.
They're off before you've thought about it. You've put them behind the door, on the left, on a sheet of newspaper.
There's one empty nail above them. It's exactly the height for your coat.
ODILE (neutral): Odile Marsh. I keep the light. You'll be the owner.
PLAYER (smile): For about two days, I hope.
ODILE (neutral): Good. Papers, there. Pen, there. It works, I tried it.
The pen is on the left. You are left-handed.
ODILE (tired): Sign, and I'll wave a towel out of the window. Brannock'll turn round. You'd be home for breakfast.
? ODILE (neutral): Well?
- (needs letter is not read or hide) "You're very keen to be rid of me." -> keen
- "Can I have the soup first?" -> soup
- (paid) Open the drawer she's trying not to look at. -> drawer
- (needs letter is read or hide) "What does the lamp burn?" -> burns

== keen
ODILE (neutral): I'm keen on people being where they're happy.
PLAYER (doubt): You don't know where I'm happy.
ODILE (worried)
She has a whole answer ready. You watch her put it away again.
ODILE (sad): Eat something.
-> supper

== soup
~ trust + 1
~ kept + 1
For the first time she looks straight at you.
ODILE (doubt): The lid's on. How d'you know it's soup?
PLAYER thinks: The lid is on.
PLAYER (shy): Lucky guess?
ODILE (smirk): Hm.
-> supper

== drawer
~ trust + 2
~ kept + 2
It sticks. You lift and pull, and it comes. You don't ask yourself how you knew to lift.
Toothbrushes. Seven of them, all green, each with a paper tag, each tag with a year.
An eighth tag is written and waiting. It has this year on it.
PLAYER (shock): Whose are these?
ODILE (neutral): People leave things.
PLAYER (doubt): One person. I only ever buy green.
ODILE (sad): I know. I've stopped pointing out that there are others.
She shuts the drawer with her hip, slowly, the way you shut a door on somebody asleep.
-> supper

== burns
~ kept + 1
The knife stops.
ODILE (neutral): Oil. What else would it burn?
She says it to the floor.
[find floor] PLAYER thinks: *See who looks at the floor.* Thank you, me.
-> supper

== supper
It's leek and smoked haddock, and the best soup of your life. Something in you yawns, as if it were Tuesday.
when tea
| hot -> supper-hot
| sweet -> supper-sweet
| else -> supper-asked

== supper-hot
Odile has blown on yours. You hadn't said a word about your tongue.
-> rules

== supper-sweet
There's tea with it, and two sugars. Odile watches, with great interest, to see how far you get.
-> rules

== supper-asked
There's tea with it. Milk, no sugar, and the bag's already out. This time you don't ask.
-> rules

== rules
ODILE (neutral): Two rules. The stairs are steep.
PLAYER (smile): That's not a rule.
ODILE (worried): And when the bell goes, stay in bed. Whoever you hear going up, it's nobody you need to meet.
? ODILE (worried): Promise me.
- "I promise." -> promise
- "Who would I hear?" -> who
- "No." -> refuse

== promise
~ promised = yes
ODILE (smile): Thank you.
ODILE (doubt): You do this thing with your ear when you lie. Goodnight.
You take your hand away from your ear.
-> night

== who
~ kept + 1
ODILE (thinking): Somebody you'd get up for.
She takes the lamp with her. On the landing, without looking, you step over a loose board.
-> night

== refuse
~ trust + 1
ODILE (smirk): Well. That's the first straight answer I've had from you in...
She counts something on her fingers, then puts the hand in her pocket.
ODILE (neutral): Goodnight, {me}.
You never told her your first name.
-> night

== night @ bell
The bell goes at ten past three: one stroke, from somewhere under the water.
Then feet on the stairs. Unhurried. A woman's, you'd say, in good shoes.
PLAYER thinks: The third step from the top creaks.
Up in the dark, the third step from the top creaks.
if promised -> night-promised
else -> climb

== night-promised
PLAYER thinks: I did promise.
PLAYER thinks: With my hand on my ear.
-> climb

== climb @ lamp
There's no oil up here. No wick, no flame. The light just stands in the glass, turning things over.
A woman in a green coat has her back to you. One lock of her dark hair is silver.
You own a single photograph of her at that age. She's wearing that coat in it.
HESPER (smile): There you are. I'd say something about your hair, but you always get cross.
PLAYER (shock): Grandma?
HESPER (neutral): Nearly.
You buried her in March. She was ninety-one. You read the poem.
The beam comes round. She can't be more than forty, and you can see the stair rail through her sleeve.
HESPER (worried): Shut the door, love. You're letting the year out.
THE END: Below you, on the stairs, Odile has started to run.
