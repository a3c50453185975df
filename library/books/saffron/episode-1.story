title: Half a Stall
about: The will leaves you the left side. The right side goes to the last person you'd share a fork with.
picture: saffron_market
with: kavi, smirk
stars:
  spark: 1, 2, 4 of 5

== intro @ market
You have inherited the left half of a food stall.
The will is quite clear. The right half goes to Kavi Anand. The oven is in the middle. "Good luck," it says.
JUNO (delight): Half a stall! That's half a stall more than I've got, and I'm *gifted*.
PLAYER (worried): I do sugar work, Juno. I make a swan that takes nine hours.
JUNO (neutral): And who's paying you for swans?
Nobody has paid you for a swan since February.
JUNO (happy): Swan's dead. Put your apron on.
Behind the counter, on the right, somebody with his sleeves rolled up is already whistling.
KAVI (smirk): Half a Point! They said somebody had the left. I said, anyone but the one who *weighs salt*.
Three years ago, Kavi Anand beat you in the final of the Golden Whisk. By half a point.
PLAYER (angry): You won with a fig.
KAVI (happy): It was a great fig.
? KAVI (wink): So. House rules? I've brought chalk.
- Take the chalk. Draw a line down the middle. -> line
- "One stall. We share it." -> share
- "Sell me your half." -> sell

== line
~ chalk = yes
You draw it dead straight: over the counter, up the wall, down the oven door.
KAVI (thinking): You've got the handle. I've got the hinges.
You both look at the oven door for a while.
-> auntie

== share
~ spark + 1
KAVI (doubt): Just like that? You sent the judges a *spreadsheet*.
PLAYER (shy): It had a summary.
KAVI (smile): I read it. I'm in row nine. "Smug."
-> auntie

== sell
~ spark + 1
KAVI (delight): Ooh. What've you got?
You turn out your pockets. A tram ticket. A piping nozzle. A mint.
KAVI (thinking): What sort of mint?
-> auntie

== auntie
The crowd opens down the middle. It does that for one person.
AUNTIE (neutral): Thirty years Ferro feeds my market. Then he dies, and he sends me two children and one oven.
AUNTIE (doubt): A stall has one smell. I stand here, I smell two.
KAVI (shy): Good evening, Auntie Oke.
AUNTIE (neutral): One hundred plates by closing. If not, the pitch goes to Desmond.
Across the way, a man who sells phone covers waves. He's holding a tape measure.
~ show plates in hud, panel
? AUNTIE (thinking): So. What do you cook? Be quick, I'm only old once.
- "Custard buns. Done properly." -> buns
- "His dumplings, in my dough." -> dumplings
- (romantic) "Ask Kavi. I'll hold the pan." -> pan

== buns
PLAYER (smile): Saffron custard. Steamed. Nineteen minutes.
KAVI (shock): *Nineteen?* People have trams!
He starts frying dumplings right next to you. As a public service, he says.
-> rush

== dumplings
~ spark + 1
KAVI (doubt): Your dough. Round my filling.
PLAYER (neutral): Your dough is a wet envelope.
KAVI (shock): My dough is...
He pokes it. It takes the fingerprint, and keeps it.
KAVI (shy): All right. It's a bit of an envelope.
-> rush

== pan @ sizzle
~ spark + 2
He puts the pan in your hand, and his hand round yours.
KAVI (smile): It isn't the wrist. It's the elbow. You're posting a letter to somebody you like.
Twelve dumplings go up. Eleven come down. One comes down in Juno's shirt pocket.
JUNO (delight): I'm *keeping* that.
KAVI (shy): You can let go now.
You look at the pan. You aren't the one who's still holding on.
-> rush

== rush @ stall
~ plates + 31
By midnight you've sold thirty-one. Juno has found a crate to stand on.
JUNO (delight): AS SEEN ON TELEVISION!
PLAYER (shock): We haven't *been* on television!
JUNO (wink): There's one in the launderette window. It's pointing this way.
~ plates + 40
By one o'clock it's seventy-one, and the steam's so thick that you and Kavi are cooking by elbow.
KAVI (happy): Left! No, your left! No, your *other*... thank you!
At some point you both stopped saying sorry.
Then the flame goes blue, goes small, and goes out.
? JUNO (shock): That was the gas! That was all of the gas! Twenty-nine to go!
- Borrow Desmond's camping stove. -> desmond
- Sell the cold ones as a speciality. -> cold
- (paid) Ask Auntie about Ferro's charcoal. -> charcoal

== desmond
Desmond says no. Desmond wants this pitch.
Then the wind changes, and Desmond gets the saffron full in the face.
~ plates + 4
Desmond lends you the stove. Desmond has four plates. He measures the last one, out of habit.
-> closing

== cold
JUNO (delight): TWICE COOLED! THE WAY THEY DO IT IN... somewhere, quick!
KAVI (shock): Belgium!
JUNO (delight): IN BELGIUM!
~ plates + 3
A Belgian comes over to complain. He leaves with three.
-> closing

== charcoal
~ spark + 1
~ cutting = yes
AUNTIE (smile): He lit it with newspaper. Bad reviews, he said, burn the best.
She gives you a yellow cutting from under the counter. It's about this stall. It's three words long.
> "It was warm." And a name: M. Stroud.
PLAYER (shock): That's *my* review. That's what she wrote about my restaurant!
KAVI (sad): The place with the swans? I liked that place.
PLAYER (doubt): You never came in.
KAVI (shy): I liked it from across the road.
-> closing

== closing @ market
~ plates = 99
Two minutes to three. Ninety-nine plates. All round you they're putting the chairs up.
There's one bun left, which has sat down, and one dumpling, which has burst.
Then the street goes quiet, one stall after another, all the way up to yours.
PLAYER thinks: Black suit. White hair. No. No, no, no.
if cutting -> critic-burned
Mireille Stroud closed your last restaurant. It took her three words: "It was warm."
-> critic

== critic-burned
It's Mireille Stroud. You've just fried twenty-eight dumplings over her opinion of this stall.
-> critic

== critic
MIREILLE (neutral): I will have what is left.
KAVI (worried): There's one of each. They're both a bit...
MIREILLE (neutral): On one plate.
? KAVI (worried): What do we *do*?
- Set them side by side, neatly. -> neat
- Push them together and hope. -> squash
- Serve yours. Lose his. -> mine

== neat
You set them down a finger apart. The plate has a slope. They meet in the middle.
-> taste

== squash
~ spark + 1
You look at Kavi. Kavi looks at you. You each push from your own side.
-> taste

== mine
You go for the bun. Kavi goes for the dumpling. There's a short, silent struggle.
When it's over, there is one thing on the plate, and it's hard to say whose.
-> taste

== taste
MIREILLE (thinking)
She eats it standing up. It takes her four minutes. For one of them, her eyes are shut.
~ plates = 100
~ show plates in panel
AUNTIE (shock): That smell.
AUNTIE (tears): That's Ferro's midnight bun. I haven't smelled that for eleven years.
MIREILLE (neutral): The Guild banquet is on Friday. I choose the dessert. I choose this. Four hundred.
KAVI (shock): Four hundred of *what?*
She has left the exact money, and gone.
PLAYER (worried): That was an accident. There isn't a recipe for an accident!
AUNTIE (thinking): No? He had one.
She puts a biscuit tin on the counter, exactly in the middle. There's one card in it, in Ferro's handwriting.
KAVI (thinking): Flour, butter, saffron... nine ingredients. Eight of them I've got in my *bag*.
PLAYER (doubt): And the ninth?
THE END: He turns the card round. Where the ninth should be, somebody has burned a hole.
