title: A Recipe with a Hole in It
about: Forty-one buns, all of them nearly right. Ferro bought the ninth ingredient at dawn. So will you.
picture: saffron_rooftop
with: kavi, thinking
stars:
  spark: 1, 2, 3 of 4

== intro @ stall
Thursday, four in the morning. You've baked forty-one buns. Every one of them is nearly it.
KAVI (disgust): Forty-one tastes like a candle.
PLAYER (tired): Forty-one was yours.
KAVI (thinking): It's got a lovely *finish*.
He holds up Ferro's card and looks at you through the hole.
KAVI (smile): Found it. Ninth ingredient. It's cross, and it's got flour on its nose.
if chalk -> chalk-line
else -> juno

== chalk-line
You wipe your nose. Your sleeve has taken a yard of the chalk line with it. It's been going since Tuesday.
Neither of you has offered to draw it again.
-> juno

== juno
JUNO (delight): Right! I've made a board! There's *wool* on it!
It's the menu board. There's wool on it.
AUNTIE (thinking): He went out at dawn, every day, with an empty bag. He came back with a full one.
PLAYER (doubt): And you never asked?
AUNTIE (neutral): In a market you don't ask what a man has in his bag. You count his change.
JUNO (happy): Two leads! The flower street, and the roof. He had a key to the roof. Who has a key to a *roof?*
? JUNO (thinking): How are we doing this?
- "Split up. First one back wins." -> race
- "Together. He'll only eat the evidence." -> together

== race @ flowers
You win by nine minutes. You'd have enjoyed it more with somebody there to see it.
The flower seller is putting out buckets. She knows who you are by your apron.
> "Ferro? Orange blossom. One bunch a day, thirty years."
PLAYER (delight): Orange blossom! In the *custard!*
> "In the what, dear? No. He gave it to a lady."
Kavi comes round the corner, out of breath, with a dog that isn't his.
KAVI (worried): He followed me. I ran, so he ran, so I ran. What did I miss?
-> flowers

== together @ flowers
~ spark + 1
The flower street smells like the inside of a wedding. Kavi sneezes eleven times.
KAVI (tears): I'b fide.
The flower seller hands him a handkerchief and you a bucket, without being asked.
> "Ferro? Orange blossom. One bunch a day, thirty years."
PLAYER (delight): In the custard!
> "In the what, dear? No. He gave it to a lady."
-> flowers

== flowers
PLAYER (thinking): What lady?
> "Never said. But he always bought it angry, and he always came back for another."
KAVI (thinking): He had a row with somebody. Every day. For thirty years.
KAVI (smirk): That's not a row, Half a Point. That's a marriage.
You buy a bunch anyway. It's evidence. It also looks quite nice in his top pocket.
-> roof

== roof @ roof
The roof key is in the tin, under the card. You've had it since Tuesday.
Up there, over all the lanterns, stand two kitchen chairs. One faces left. One faces right.
KAVI (smile): Look at that. They weren't even speaking, and they came up here to do it.
By the chimney there's a tray of salt, black with smoke. It's been there for months. It smells of bonfires.
You sit. He sits. You split number forty-two, and your halves are exactly the same size. You checked.
? KAVI (thinking): You can ask, you know. About the fig. You've wanted to for three years.
- "Was it bought?" -> fig-bought
- "I don't care about the fig." -> fig-liar
- (romantic) "Tell me about the fig." -> fig

== fig-bought
KAVI (angry): *Bought?*
KAVI (sad): It was off my gran's tree. It was the last one.
He says it lightly. It doesn't land lightly.
-> ninth

== fig-liar
KAVI (smirk): It's in your spreadsheet. It's got its own *tab*.
PLAYER (shy): That's for figs in general.
-> ninth

== fig
~ spark + 2
KAVI (shy): It was off my gran's tree. She'd gone that Monday. The final was on the Thursday.
KAVI (sad): I had a whole menu planned. I couldn't taste any of it. So I put her fig on a plate.
PLAYER (tears): I called it a garnish. In front of the judges.
KAVI (smile): You did. And I thought, good. Somebody in here's still *cross*. I could've kissed you.
He hears what he's said. He looks at the left-hand chair as if it might help.
KAVI (shock): As a figure of speech!
PLAYER (shy): Obviously.
The sun comes up, which takes ages, and neither of you gets any less pink.
-> ninth

== ninth
PLAYER (thinking): Perhaps it isn't a hole. Perhaps it's a space.
KAVI (doubt): Go on.
PLAYER (smile): Perhaps you're meant to put something in it.
? KAVI (smile): All right. Friday night, four hundred people. What's the ninth ingredient?
- Orange blossom. -> ninth-blossom
- Smoked salt, from the chimney. -> ninth-salt
- (needs spark at least 4 or hide) "Figs." -> ninth-fig

== ninth-blossom
~ ninth = orange blossom
KAVI (thinking): Sweet. Nosy. A bit much.
KAVI (wink): I meant the blossom.
-> card

== ninth-salt
~ ninth = smoked salt
KAVI (delight): You're going to *pinch* it? With your *fingers?* Without a *scale?*
PLAYER (worried): Don't watch.
-> card

== ninth-fig
~ ninth = fig
~ spark + 1
KAVI (shock)
He doesn't say anything. From Kavi, that's a speech.
[find fig] KAVI (shy): There's a cutting. On my windowsill. It's got three on it this year.
-> card

== card @ market
He runs on ahead, to light the oven. You take the stairs like a person with a future.
At the bottom stands a black suit, under a black umbrella. It isn't raining.
MIREILLE (neutral): The Orangery needs a head of pastry. White kitchen. Twelve staff. You begin on Saturday.
PLAYER (shock): You *closed* me.
MIREILLE (doubt): I did no such thing. I do not require the other one. Only you.
She puts a card in your hand. It's so thick that it has edges.
? MIREILLE (neutral): Well?
- "No. Thank you. No." -> offer-no
- Put the card in your apron. Say nothing. -> offer-hide
- "I'd have to talk to Kavi." -> offer-tell

== offer-no
~ offer = refused
MIREILLE (neutral): You have until dessert.
She doesn't take the card back. She looks at it the way you'd look at a kettle.
-> home

== offer-hide
~ offer = hidden
It's only a card. It weighs about as much as a tray of buns.
-> home

== offer-tell
~ offer = told
MIREILLE (thinking): How unusual. Do.
You tell him at noon, over the dough. You say it quickly, like pulling off a plaster.
KAVI (smile): The Orangery? That's... you should. You *should*. You'd have scales in every room.
He says it mostly to the sink.
-> home

== home @ stall
You sleep for three hours, on a flour sack. It leaves BEST BEFORE on your cheek.
When you wake up, it's very tidy.
JUNO (worried): Okay. Don't look right.
You look right. The hooks are empty. The pans, the knives, the terrible radio: all gone.
JUNO (sad): He said it was simpler this way. I said, simpler than *what?* And he did a sort of shrug.
THE END: On his side of the counter he's left you one thing. It's the chalk.
