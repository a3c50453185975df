title: Four Hundred Plates
about: The banquet starts at eight. You have half a kitchen, half a recipe, and no Kavi.
picture: saffron_banquet
with: mireille, neutral
starts:
  ninth: orange blossom
  offer: refused
  spark: 3
stars:
  spark: 1, 2, 3 of 3

== intro @ stall
Friday, noon. Four hundred buns by eight o'clock. You've made one, and you ate it, for morale.
when offer
| told -> why-told
| hidden -> why-hidden
| else -> why-refused

== why-told
PLAYER (sad): I told him about the job. He said I should take it.
JUNO (doubt): And you thought he *meant* it? He said it to a sink!
-> plan

== why-hidden
JUNO (worried): He borrowed your apron. His was wet. Then he put his hand in the pocket.
The card's on the shelf, propped up where you'd see it. He has even dusted it.
-> plan

== why-refused
PLAYER (angry): But I said *no* to the job!
JUNO (shy): Right. So. I may have told him there was a job. And then a customer came.
JUNO (tears): I was going to tell him the other half!
-> plan

== plan
AUNTIE (neutral): When you've finished crying on my pitch, there's butter getting warm.
She has rolled her sleeves up. In eleven years, nobody here has seen Auntie Oke's elbows.
Desmond has come, too. He's brought his tape measure. Every bun will be the same height, or he'll know why.
? JUNO (thinking): Eight hours. Eight hands. What do we need?
- "Kavi. Where would he go?" -> find
- "Nobody. We roll." -> roll
- (paid) "Desmond's megaphone." -> megaphone

== find @ tram
~ spark + 1
He's at the tram stop, with his pans on his knees, in the rain.
KAVI (sad): I keep missing it.
PLAYER (doubt): It stops right in front of you.
KAVI (neutral): I know. It's a knack.
A tram comes. It opens its doors. It waits, it sighs, it goes.
PLAYER (shy): I can't reach both sides of the oven.
KAVI (thinking): Is that an apology?
PLAYER (smile): It's got a summary.
He hands you the radio. It's the heaviest thing he owns, and it only gets one station.
-> line

== roll
You roll. You weigh. You're fast, and you're exact, and by four o'clock they're perfect.
JUNO (worried): They're really... round.
You taste one. It's like being told the time.
Then an arm comes in from the right, with the sleeve rolled up, and throws something into the bowl.
KAVI (neutral): You forgot the {ninth}.
PLAYER (shock): You *left*.
KAVI (shy): I got as far as the tram. I could smell it from there. It was driving me *mad*.
-> line

== megaphone @ market
~ spark + 2
You climb on Juno's crate. You press the button. The whole market says *eeeeeee*.
PLAYER (shock): KAVI ANAND! IT WAS A VERY GOOD FIG!
Three hundred people turn round. A man drops a phone cover.
PLAYER (shy): IT SHOULD HAVE WON BY MORE! I'D HAVE SAID A WHOLE POINT!
Nothing. Then, a long way off, from the direction of the trams, somebody starts banging a pan.
@ market-cheer
JUNO (tears): I'm not crying! It's the *onions!* We don't even *use* onions!
KAVI (tears): One point two, I'd have said.
PLAYER (happy): Don't push it.
-> line

== line @ stall
He hangs his pans up. One of them takes a flake of paint off the wall. There's something under it.
KAVI (doubt): Half a Point? Come and look at this.
You scrape. It's a line, old and white, straight down the middle. On the left, an F. On the right, an O.
You both turn round, very slowly.
AUNTIE (shy): What? I was young. He was *impossible*.
AUNTIE (smile): He said orange blossom. I said, are you baking, or washing? Nineteen years, on one bun.
PLAYER (thinking): So who was right? What *was* the ninth ingredient?
AUNTIE (happy): There are eight.
KAVI (shock): There are *eight?*
[roof] AUNTIE (tears): I said, one day we'll agree, old man, and then what will we talk about? So he took his cigar, and he made a hole.
Nobody says anything. The radio plays its station.
AUNTIE (neutral): *Butter*, children.
-> banquet

== banquet @ banquet
Eight o'clock. Four hundred people. Four hundred plates, each with one bun, each with {ninth}.
Each is the same height. Desmond is standing by the wall with tears in his eyes.
JUNO (worried): Three hundred and ninety-nine.
PLAYER (shock): What?
JUNO (shy): I had a wobble on the stairs. It was *medicinal*.
The empty plate is at the top table. It's in front of Mireille Stroud.
? KAVI (worried): There's the one we were going to share. Afterwards. I'd sort of... saved it.
- Give her the whole thing. -> whole
- Cut it in half. Give her half. -> half

== whole
He puts it down in front of her like a man handing over a dog.
KAVI (sad): It's fine. It's only the best one.
-> review

== half
~ spark + 1
PLAYER (neutral): It's half a bun. We're half a stall. The other half's taken.
MIREILLE (doubt): By whom?
You and Kavi each point at the other.
-> review

== review
She eats. She puts down her fork. She stands, and four hundred people stop chewing.
MIREILLE (neutral): It was warm.
Somebody gasps. Kavi finds your hand under the tablecloth, and hangs on.
MIREILLE (doubt): Why does everybody always make that face?
PLAYER (rage): Because it *closes* people! It closed *me!*
MIREILLE (shock): I grew up in a cold house. It is the best thing that I know how to say.
MIREILLE (sad): I went back to your restaurant, eleven times. It was shut. I thought that you had moved to somewhere better.
You've hated her since February. It goes out of you so fast that you have to hold on to a chair.
AUNTIE (shock): You said it to Ferro. "It was warm." Eleven years, he wouldn't bake that bun.
MIREILLE (tears): I came every Thursday. They told me there were none.
Nobody knows where to look. Auntie Oke pulls out the next chair, sits down in it, and pushes her own bun across.
AUNTIE (sad): Eat. And somebody buy this woman an adjective.
@ banquet-cheer
It starts with Desmond. Then the whole hall is on its feet, with its mouth full.
? MIREILLE (smile): The white kitchen is still yours. Tomorrow, at nine. You need only say so.
- "I'll be there." -> orangery
- "Sorry. I've got half a stall." -> stall
- (needs spark at least 5 or hide) Kiss Kavi. -> kiss

== orangery
KAVI (smile): Row nine. "Smug." Put that you were right.
PLAYER (tears): I'll need it in writing.
It's a beautiful kitchen. There are scales in every room. You make a swan, and somebody claps.
Your tram home goes past the night market. On the third Saturday, you get off.
@ market
JUNO (delight): WELCOME TO JUNO'S! Fried things on the left, opinions at no extra charge!
PLAYER (shock): You can't *cook!*
JUNO (wink): Nobody's noticed. I do a lot of shouting.
Without looking up, Kavi slides you a bun across the counter. It's got {ninth} in it.
KAVI (neutral): Four-fifty, Half a Point.
You give him five. He gives you a stool.
THE END: There's a word chalked on it. It's been there for three weeks. It says RESERVED.

== stall
MIREILLE (thinking): You would rather have half of something small.
PLAYER (smile): I'd rather have the half with the handle.
@ stall
By Sunday you need a name for the sign. You start on it at six. By midnight you aren't speaking.
KAVI (angry): "Equal and Sons" is *not* funny!
PLAYER (angry): "The Great Fig" is a *pub!*
AUNTIE (happy): Listen to that. That's what I call a smell.
Desmond paints you a sign in the end. He's measured it. It says {HALF & HALF|coral}, and it's dead level.
KAVI (smirk): Ninth ingredient tomorrow. I'm thinking cheese.
PLAYER (disgust): Over my dead *body*.
KAVI (happy): Six o'clock?
THE END: "Quarter to," you say. You wouldn't want to miss the beginning.

== kiss
You mean to do it gracefully. You've got a tray in one hand.
KAVI (shock)
The tray goes. It's the loudest thing that has ever happened in that hall.
KAVI (shock): Was that a figure of speech?
PLAYER (shy): No.
KAVI (delight): Right. Good. Do it again, I was holding a *fork*.
There's a white handprint on the back of his good black shirt. There's one on yours. He won't wash it.
MIREILLE (thinking): Warm.
JUNO (tears): I CALLED IT! I've got it on the *board!* There's *wool!*
@ stall
You find out who snores. You find out that the radio has a second station, if you hold hands and one of you holds the tap.
THE END: The stall has one smell now. Auntie Oke comes by every night to check.
