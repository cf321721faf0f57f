/*
 * Holds the signs of each set as text and turns every set into a stencil artwork of its own. A set
 * maps a form to rows of "Title: icon" pairs with commas between them, and readFigures combines
 * these rows with the size of each form. Commas and colons separate the entries, so no title or
 * icon name here contains one. The rows are template strings, which means that their line breaks
 * and indentation belong to the text. Safety uses four forms with plates, while the other sets use
 * glyphs alone. An icon may serve several signs: "walk" is both forbidden and required in the
 * safety set.
 */
import type { Artwork } from './artwork.ts';
import { type FigureRows, readFigures } from './figureRows.ts';

/**
 * Width and height by form; the keys have to match those that the sets use, so a new form needs
 * its entry here as well. The warning is the one that isn't square, because its plate is a
 * triangle: with a base of 88 and a height of 78, the slanted sides are about 89.6 long, so all
 * three sides look equal. In a square of 80 by 80 the slanted sides would be about 89.4 against a
 * base of 80. The constant assertion keeps each size a pair of fixed length instead of a list of
 * numbers.
 */
const sizes = { glyph: [80, 80], tile: [80, 80], disc: [80, 80], ban: [80, 80], warning: [88, 78] } as const;

/** The signs of each set, by its file. */
const sets: Record<string, FigureRows> = {
  animals: {
    glyph: `Bat: bat, Bee: bee, Bird: bird, Bone: bone, Butterfly: butterfly, Cat: cat, Cow: cow, Dog: dog, Dog from the Side: dog-side,
    Dolphin: dolphin, Donkey: donkey, Duck: duck, Elephant: elephant, Feather: feather, Fish: fish, Fishbowl: fishbowl, Horse: horse-variant,
    Jellyfish: jellyfish, Kangaroo: kangaroo, Koala: koala, Ladybird: ladybug, Mouse: rodent, Owl: owl, Panda: panda, Paw: paw, Penguin: penguin, Pig: pig-variant,
    Rabbit: rabbit-variant, Shark: shark, Sheep: sheep, Snail: snail, Snake: snake, Spider: spider, Tortoise: tortoise, Turkey: turkey, Turtle: turtle, Unicorn: unicorn-variant`,
  },
  food: {
    glyph: `Apple: food-apple, Baguette: baguette, Beer: beer, Bowl: bowl-mix, Bread: bread-slice, Burger: hamburger, Cake: cake-variant,
    Candy: candy, Carrot: carrot, Cheese: cheese, Cherries: fruit-cherries, Chilli: chili-mild, Chips: french-fries, Chopsticks: noodles, Cocktail: glass-cocktail,
    Coffee: coffee, Cookie: cookie, Corn: corn, Croissant: food-croissant, Cupcake: cupcake, Cutlery: silverware-fork-knife, Drumstick: food-drumstick,
    Egg: egg-fried, Grapes: fruit-grapes, Hot Dog: food-hot-dog, Ice Cream: ice-cream, Lemon: fruit-citrus, Mushroom: mushroom, Pear: fruit-pear, Peanut: peanut,
    Pineapple: fruit-pineapple, Pizza: pizza, Popcorn: popcorn, Pretzel: pretzel, Rice: rice, Soft Drink: bottle-soda-classic, Steak: food-steak, Taco: taco, Tea: tea,
    Water: cup-water, Watermelon: fruit-watermelon, Wine: glass-wine`,
  },
  healthcare: {
    glyph: `Allergy: allergy, Ambulance: ambulance, Baby: baby-face, Bacteria: bacteria, Bandage: bandage, Blood Bag: blood-bag, Bone: bone, Brain: brain, Medicine: medication,
    Clinic: hospital-building, Dentist: tooth, Diabetes: diabetes, Doctor: doctor, Ear: ear-hearing, Eye: eye, Family Doctor: home-plus, First Aid: medical-bag, Glasses: glasses, Heart: heart,
    Heartbeat: heart-pulse, Hospital: hospital-box, Hospital Bed: bed, Infusion: iv-bag, Lungs: lungs, Mask: face-mask, Microscope: microscope, Mortar: mortar-pestle, Nurse: mother-nurse, Nutrition: nutrition,
    Pills: pill-multiple, Prescription: prescription, Radiology: radiology-box, Stethoscope: stethoscope, Stomach: stomach, Syringe: needle, Test Tube: test-tube, Thermometer: thermometer,
    Virus: virus, Wash Hands: hand-wash, Wheelchair: wheelchair-accessibility`,
  },
  nature: {
    glyph: `Barley: barley, Cactus: cactus, Campfire: campfire, Clover: clover, Cloud: cloud, Cloudy: weather-partly-cloudy, Earth: earth, Fire: fire, Flower: flower, Fog: weather-fog, Forest: forest,
    Grass: grass, Hail: weather-hail, Hurricane: weather-hurricane, Island: island, Leaf: leaf, Lightning: weather-lightning, Maple Leaf: leaf-maple, Meteor: meteor, Moon: moon-waning-crescent, Mountains: summit,
    Night: weather-night, Palm Tree: palm-tree, Pine Tree: pine-tree, Rain: weather-pouring, Recycling: recycle, Seed: seed, Snow: weather-snowy-heavy, Snowflake: snowflake, Sprout: sprout, Star: star, Sun: weather-sunny,
    Sunrise: weather-sunset-up, Tornado: weather-tornado, Tree: tree, Tsunami: tsunami, Tulip: flower-tulip, Volcano: volcano, Water: water, Waves: waves, Wind: weather-windy`,
  },
  people: {
    glyph: `Agent: face-agent, Baby Carriage: baby-carriage, Business Person: account-tie, Child: human-child, Children: account-child, Chef: chef-hat, Couple: human-male-female, Crowd: crowd, Dancing: dance-ballroom,
    Detective: incognito, Family: human-male-female-child, Greeting: human-greeting-variant, Group: account-group, Handshake: handshake, Hands Up: human-handsup, Man: human-male, Man with Child: human-male-child,
    Meeting: account-multiple, Praying: hands-pray, Pregnant Woman: human-pregnant, Queue: human-queue, Running: run-fast, Seated Person: seat-recline-normal, Sleeping: sleep, Student: account-school, Teacher: human-male-board,
    Thinking: head-lightbulb, Voice: account-voice, Walking: walk, With a Cane: human-cane, With a Wheelchair: human-wheelchair, Woman: human-female, Woman with Child: human-female-girl, Worker: account-hard-hat`,
  },
  safety: {
    warning: `General Warning: exclamation-thick, High Voltage: lightning-bolt, Fire Hazard: fire, Explosive: bomb, Poison: skull-crossbones, Biohazard: biohazard, Radioactivity: radioactive, Laser Beam: laser-pointer,
    Hot Surface: heat-wave, Low Temperature: snowflake, Slippery Floor: slope-downhill, Forklift Traffic: forklift, Strong Magnet: magnet, Hanging Load: hook, Hand Injuries: hand-back-right, Corrosive: test-tube,
    Guard Dog: dog-side, Strong Wind: weather-windy`,
    ban: `No Smoking: smoking, No Open Fire: fire, No Entry for Pedestrians: walk, No Drinking Water: cup-water, No Phones: cellphone, No Photography: camera, No Food or Drink: food, No Dogs: dog-side, No Bicycles: bicycle,
    No Touching: hand-pointing-up, No Pushing: hand-front-right, No Swimming: swim, No Vehicles: car, No Running: run, No Metal Objects: key, No Water: water`,
    disc: `Wear a Hard Hat: hard-hat, Wear Ear Protection: headphones, Wear Eye Protection: safety-goggles, Wear a Mask: face-mask, Wear Gloves: mixed-martial-arts, Wash Your Hands: hand-wash, Wear Safety Shoes: shoe-sneaker,
    Use the Handrail: stairs, Unplug before Opening: power-plug-off, Read the Instructions: book-open-variant, Fasten the Seat Belt: seatbelt, Wear a Safety Vest: tshirt-v, Lock It: lock, Use This Walkway: walk`,
    tile: `Emergency Exit: exit-run, First Aid Post: medical-bag, Defibrillator: heart-flash, Eye Wash: eye-plus, Safety Shower: shower-head, Emergency Telephone: phone-alert, Assembly Point: account-group,
    Fire Extinguisher: fire-extinguisher, Fire Hydrant: fire-hydrant, Fire Alarm: alarm-light, Fire Ladder: ladder, Smoke Detector: smoke-detector, Stretcher: bed`,
  },
  science: {
    glyph: `Abacus: abacus, Anvil: anvil, Space Station: space-station, Atom: atom, Beaker: beaker, Bacteria: bacteria, Calculator: calculator-variant, Compasses: math-compass, Gemstone: diamond-stone, DNA: dna, Flask: flask, Formula: function-variant,
    Globe: globe-model, Infinity: infinity, Magnet: magnet, Microscope: microscope, Molecule: molecule, Orbit: orbit, Periodic Table: periodic-table, Pi: pi, Planet: earth, Pulse: pulse, Pyramid: pyramid, Radar: radar, Radioactive: radioactive,
    Rocket: rocket-launch, Round Flask: flask-round-bottom, Ruler: ruler-square, Satellite: satellite-variant, Scales: scale-balance, Sine Wave: sine-wave, Square Root: square-root, Stopwatch: timer, Sum: sigma, Telescope: telescope, Test Tube: test-tube, Thermometer: thermometer, Weight: weight`,
  },
  sports: {
    glyph: `American Football: football, Badminton: badminton, Baseball: baseball, Basketball: basketball, Biathlon: biathlon, Billiards: billiards, Boat: sail-boat, Bowling: bowling, Boxing: boxing-glove, Chess: chess-knight, Cricket: cricket, Curling: curling, Cycling: bike,
    Diving: diving-scuba, Dumbbell: dumbbell, Fencing: fencing, Field: soccer-field, Fishing: hook, Football: soccer, Golf: golf, Gymnastics: gymnastics, Handball: handball, Hiking: hiking, Ice Hockey: hockey-sticks, Kayak: kayaking, Karate: karate, Kabaddi: kabaddi, Medal: medal, Podium: podium, Riding: horse-human,
    Roller Skate: roller-skate, Rowing: rowing, Running: run, Skateboard: skateboarding, Skating: skate, Skiing: ski, Sledging: sledding, Snowboarding: snowboard, Stadium: stadium, Surfing: surfing, Swimming: swim, Table Tennis: table-tennis, Tennis: tennis, Trophy: trophy, Volleyball: volleyball,
    Water Polo: water-polo, Weight Lifting: weight-lifter, Whistle: whistle, Yoga: yoga`,
  },
  tech: {
    glyph: `Antenna: antenna, Barcode: barcode, Battery: battery, Bluetooth: bluetooth, Beetle: bug, Cable: ethernet-cable, Camera: camera, Car Battery: car-battery, CD: disc, Chip: chip, Cloud Computing: cloud-cog, Code: code-tags, Console: console, Database: database, Desktop Computer: desktop-tower-monitor, Drone: quadcopter,
    Email: email, Fingerprint: fingerprint, Game Controller: gamepad-variant, Gears: cogs, Hard Disk: harddisk, Headphones: headphones, Home Automation: home-automation, Joystick: controller-classic, Keyboard: keyboard, Laptop: laptop, Light Bulb: lightbulb, Memory Card: sd, Microphone: microphone,
    Monitor: monitor, Computer Mouse: mouse, Network: lan, Phone: phone, Power Plug: power-plug, Power Button: power, Printer: printer, Projector: projector, QR Code: qrcode, Radio: radio, Robot: robot, Router: router-wireless, Server: server, Smartphone: cellphone, Smartwatch: watch, Solar Panel: solar-panel,
    Speaker: speaker, Tablet: tablet, Television: television, Tools: tools, USB: usb, Video Camera: video, Virtual Reality: virtual-reality, Wi-Fi: wifi, Wind Turbine: wind-turbine`,
  },
  transportation: {
    glyph: `Aeroplane: airplane, Ambulance: ambulance, Anchor: anchor, Balloon: airballoon, Bicycle: bicycle, Bus: bus, Bus Stop: bus-stop, Cable Car: gondola, Car: car, Car from the Side: car-side, Container: train-car-container, Crane: crane, Electric Car: car-electric, Escalator: escalator, Excavator: excavator, Ferry: ferry, Filling Station: gas-station,
    Fire Engine: fire-truck, Forklift: forklift, Helicopter: helicopter, Charging Station: ev-station, Elevator: elevator, Lorry: truck, Moped: moped, Motorbike: motorbike, Motorway: highway, Parking: parking, Pick-up: car-pickup, Racing Helmet: racing-helmet, Rocket: rocket, Sailing Boat: sail-boat, Scooter: scooter, Ship's Wheel: ship-wheel, Sports Car: car-sports, Submarine: submarine, Taxi: taxi,
    Tipper: dump-truck, Tractor: tractor, Traffic Cone: traffic-cone, Traffic Lights: traffic-light, Train: train, Tram: tram, Tyre: tire, Underground: subway, Van: van-utility`,
  },
  travel: {
    glyph: `Airport: airport, Arrivals: airplane-landing, Backpack: bag-personal, Baggage Check: bag-checked, Bar: glass-cocktail, Beach: beach, Bed: bed-double, Binoculars: binoculars, Cafe: coffee, Camera: camera, Camping: tent, Caravan: caravan, Castle: castle, Church: church, Compass: compass, Credit Card: credit-card,
    Currency Exchange: currency-usd, Departures: airplane-takeoff, Ferris Wheel: ferris-wheel, Globe: earth, Hand Luggage: bag-carry-on, Hiking: hiking, Hotel: room-service, Information: information, Key: key-variant, Lighthouse: lighthouse, Luggage: bag-suitcase, Map: map, Meeting Point: map-marker-account, Monument: eiffel-tower,
    Mosque: mosque, Museum: bank, Passport: passport, Pool: pool, Postcard: post, Restaurant: silverware-fork-knife, Route: map-marker-path, Shopping: shopping, Shower: shower, Signpost: sign-direction, Souvenir: gift, Sunglasses: sunglasses, Synagogue: synagogue, Temple: temple-buddhist, Theatre: drama-masks, Ticket: ticket, Toilets: human-male-female,
    Umbrella: umbrella-beach, Waiting Room: seat, Wi-Fi: wifi`,
  },
};

/**
 * The key of a set becomes part of the stencil name, so "animals" gives "signs/animals", and
 * renaming a key renames what is written under it. Object.entries keeps the order in which the
 * sets are written, since none of the keys is a whole number. This runs when the module is loaded
 * and therefore has to stand below both the sets and the sizes, which can't be read before their
 * own lines have run.
 */
export const signs = Object.entries(sets).map(
  ([set, rows]): Artwork => ({ stencils: `signs/${set}`, drawings: readFigures(rows, sizes) }),
);
