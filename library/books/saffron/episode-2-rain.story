title: A Recipe with a Hole in It
about: Forty-one buns, one burned card, and the last tram. The rain has other plans for you both.
picture: saffron_tram
with: kavi, smile
stars:
  spark: 1, 2, 3 of 4

== intro @ tram
Thursday, four in the morning. It's raining as if it were paid by the bucket.
You're at a tram stop with Kavi Anand, a biscuit tin, and forty-one buns. Every one of them is nearly it.
KAVI (tired): Auntie said he took the first tram. Every dawn, with an empty bag.
PLAYER (doubt): Where to?
KAVI (smirk): She said, in a market you don't ask what's in a man's bag. Then she charged me for the advice.
The board says that the first tram will be here in four minutes. It has said so for half an hour.
if chalk -> chalk-line
else -> bench

== chalk-line
The bench is short. Kavi takes the chalk out of his pocket and draws a line down the middle.
The rain takes it away again. He looks at the chalk. He puts it back.
-> bench

== bench
Other people come in out of the wet. A nurse. A man with a tuba. Two girls in one coat.
They've all noticed the tin. They're all being very good about it.
? KAVI (thinking): Forty-one buns. Four strangers. Are you thinking what I'm thinking?
- "A blind tasting. With forms." -> forms
- "They look hungry." -> hungry

== forms
You have a pencil. You always have a pencil. The nurse gives number twelve a six.
The man with the tuba asks whether six is good. You explain the scale. The tram still isn't here.
KAVI (happy): You're having the time of your life, aren't you?
PLAYER (shy): There's going to be a *graph*.
-> verdict

== hungry
~ spark + 1
You just hand them round. It's surprisingly easy. Nobody has ever looked at your swans like that.
KAVI (smile): You didn't weigh them.
PLAYER (smile): I'm off duty.
-> verdict

== verdict
The girls in the coat say it tastes like the day before a holiday. The nurse says, no: like the day itself.
The man with the tuba has to sit down.
> "Ferro's," he says. "But he never made it the same twice. You'd come back just to argue."
KAVI (shock): Never the same twice?
> "Had a row about it every morning, on this bench. Him and that lady in the headscarf."
You look at Kavi. Kavi looks at you.
KAVI (shock): *Auntie?*
PLAYER (shock): *Auntie!*
-> coat

== coat
The tram comes. It's full. It goes. Everybody gets on but you two, because somebody's holding forty wet napkins.
Kavi has a coat. You have an apron. He looks at the coat and does some sums.
? KAVI (shy): There's room. It's a big coat. I'm only saying it as a *caterer*.
- "I'm fine." You're blue. -> blue
- Hold the tin over both your heads. -> tin
- (romantic) Get in the coat. -> in-coat

== blue
KAVI (doubt): You're the colour of a plum.
He puts the coat round the buns. Then he stands on the side that the wind's coming from.
-> ninth

== tin
~ spark + 1
It's a small tin. You have to stand quite close, for it to be any use as a roof.
It isn't any use as a roof. Neither of you brings it up.
-> ninth

== in-coat
~ spark + 2
It smells of smoke and cardamom. There's a fig in the pocket.
PLAYER (doubt): Do you carry them *around?*
KAVI (shy): It's off my gran's tree. The one in the final was, too. She'd gone that Monday.
PLAYER (tears): I called it a garnish.
KAVI (smile): You did. And I thought, good, somebody in here's still cross. I could've kissed you.
The rain stops, all at once, the way an audience does.
KAVI (shock): As a figure of speech!
-> ninth

== ninth
PLAYER (thinking): Never the same twice. Then it isn't a hole. It's a *space*.
KAVI (doubt): You're meant to put something in it?
PLAYER (smile): You're meant to have a row about it.
? KAVI (happy): Finally, something we're good at. Go on, then. What's the ninth ingredient?
- Orange blossom. It's growing up the tram stop. -> ninth-blossom
- Smoked salt. He's got some in his sleeve. -> ninth-salt
- (needs spark at least 4 or hide) "Figs." -> ninth-fig

== ninth-blossom
~ ninth = orange blossom
KAVI (disgust): It'll taste like a *bath*.
PLAYER (delight): It'll taste like a wedding!
You keep it up for four stops. It's the best conversation you've had this year.
-> card

== ninth-salt
~ ninth = smoked salt
KAVI (delight): How much?
PLAYER (worried): A... pinch.
He makes you say it again, slowly, to the whole tram.
-> card

== ninth-fig
~ ninth = fig
~ spark + 1
KAVI (shock)
He hasn't got an argument. He opens his mouth, and there's no argument in it.
[find fig] KAVI (shy): I've a cutting on the windowsill. It's got three on it this year.
-> card

== card @ market
He runs on ahead, to light the oven. You follow, shedding water like a dog with a career.
A black suit is waiting by the stall, quite dry.
MIREILLE (neutral): The Orangery needs a head of pastry. White kitchen. Twelve staff. You begin on Saturday.
PLAYER (shock): You *closed* me.
MIREILLE (doubt): I did no such thing. I do not require the other one. Only you.
The card that she gives you is so thick that it has edges.
? MIREILLE (neutral): Well?
- "No. Thank you. No." -> offer-no
- Put the card in your apron. Say nothing. -> offer-hide
- "I'd have to talk to Kavi." -> offer-tell

== offer-no
~ offer = refused
MIREILLE (neutral): You have until dessert.
You try to give the card back. She looks at it as if it were a dog that has chosen you.
-> home

== offer-hide
~ offer = hidden
The apron's wet. The card isn't. It's that sort of card.
-> home

== offer-tell
~ offer = told
MIREILLE (thinking): How unusual. Do.
You tell him over the dough. He's pleased for you. He says so three times, and the third one's nearly right.
KAVI (smile): You'd have scales in every room.
-> home

== home @ stall
You sleep for three hours, next to the oven, in a coat that isn't yours.
When you wake up, it's very tidy.
JUNO (worried): Okay. Don't look right.
You look right. The hooks are empty. The pans, the knives, the terrible radio: all gone.
JUNO (sad): He said it was simpler this way. I said, simpler than *what?* And he did a sort of shrug.
THE END: On his side of the counter he's left you one thing. It's the chalk.
