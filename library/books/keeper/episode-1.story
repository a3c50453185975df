title: Five Questions Before Dark
about: One lighthouse, one vacancy, and an island that says everything exactly once.
picture: marrow_lamp
with: odile, smirk

== intro @ harbour
> KEEPER WANTED. Room, oil and soup provided. Must listen.
ODILE (neutral): Five questions between here and the lamp. We say everything once. Wrong answers go home wet.
BRANNOCK (neutral): Three boats. The red one leaks, the green one's mine, and the white one only goes where it likes.
? ODILE (smirk): This one doesn't count. Why do you want the light?
- Somebody has to bring the boats home. -> noble
- I was told there would be soup. -> soup

== noble
ODILE (smile): The last one said that. Lovely funeral.
-> boats

== soup
ODILE (happy): An honest one. Those float longest.
-> boats

== boats
?! BRANNOCK (doubt): I row a sound boat, and I row it where I please. Which are you getting into? -> kitchen
- The red one. | The red boat fills politely, from the ankles up. You wade home past everybody you had waved to.
- (correct) The green one.
- The white one. | The white boat has always wanted to see the south. You send a postcard in spring.

== kitchen @ kitchen
The green boat, Brannock's own, puts in below the keeper's cottage. Something is simmering.
HESPER (smile): Salt's in the tin marked SUGAR. Sugar's in the tin marked NAILS. Nails are in the tin marked SALT.
HESPER (neutral): It keeps the mice humble. Now, I take my tea sweet.
?! HESPER (smirk): Which tin do you open? -> cave
- The one marked SUGAR. | Hesper drinks the whole salty cup without blinking. Then she hands you your coat.
- The one marked SALT. | Two nails, stirred. "Good for the blood," says Hesper, and bolts the door behind you.
- (correct) The one marked NAILS.

== cave @ cave
Two spoons from the tin marked NAILS. Hesper sighs happily and lifts a trapdoor.
WREN (worried): Three tunnels. The sea always comes back for its own, so never go where it has left something.
Weed hangs from the roof of the left tunnel. The middle one is dry, and glitters with tiny shells.
The right one is black, dripping from a rusty pipe, and thick with old cobwebs.
WREN (shock): That's the tide turning. Quickly!
?! WREN (worried): Which way? -> chapel
- Left. | The weed on the roof did not climb there. You are returned to the harbour at speed, with a crab.
- Through the middle. | Dry, yes, until six o'clock. The shells knew. You bob up beside the ferry.
- (correct) Right.

== chapel @ chapel
Cobwebs don't survive a tide. The right tunnel climbs, and lets you out behind the altar.
Three bell ropes hang in the porch: one of hemp, one of wire, one of silk.
ODILE (neutral): One bell calls the fog, one calls the drowned, and one opens the tower.
ODILE (thinking): The drowned won't answer to anything that rusts. The fog only comes for silk.
?! ODILE (smirk): Open the tower. -> lamp
- Pull the hemp rope. | Forty wet parishioners file in and take their pews. One of them has saved you a seat.
- (correct) Pull the wire.
- Pull the silk. | The fog comes in like a cat. When it leaves, it takes you along.

== lamp @ lamp
Silk for the fog, hemp for the drowned. The wire sings, and two hundred steps later you stand beside the great lens.
ODILE (neutral): The lamp has a lock of three wheels. Each is a thing you were offered, or warned of.
> FIRST, THE BOAT THAT WANDERS. THEN WHAT THE TIN MARKED SALT HOLDS. LAST, THE ROPE OF THE DROWNED.
PLAYER thinks: Once. They said everything once.
?! ODILE (worried): The ferry is on the reef side, and it's dark. Set the wheels. -> light
- White, sugar, hemp. | So nearly. The lamp coughs, smells of toffee, and Odile points to the stairs.
- Red, nails, wire. | The floor is a hatch. It has always been a hatch. The sea is surprisingly warm.
- (correct) White, nails, hemp.

== light
White. Nails. Hemp. The wick catches, and a long gold arm swings out over the water.
Far below, the ferry thinks better of the reef.
ODILE (happy): Well. Somebody was listening.
HESPER (smile): Soup's in the pot marked LAUNDRY.
THE END: The keys are heavier than they look. The light is yours until somebody listens better.
