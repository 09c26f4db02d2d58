// Each line: the word as people type it, then what it also stands for, parted by commas. A plural comes before its
// singular, which would already be found at its start. Every meaning has to name the thing by itself: with "cable"
// beside it, "dtap" would find all cables.
const table = `
tx: transmitter
rx: receiver
trx: transceiver
rxtx: transceiver
wrls: wireless
fiz: focus
cforce: motor
lcs: fiz
np: npf
npf: np
vmount: vlock, v-lock
goldmount: ab, anton
ab: anton, goldmount
dtp: dtap, d-tap, ptap, p-tap
ptap: dtp, dtap, d-tap, p-tap
cfast: c-fast
vario: zoom
nds: nd
nd: neutral
vnd: nd
pola: polarizer, filter
cpl: polarizer
mb: mattebox, matteboxes, matte
lmb: mattebox
smb: mattebox
bpm: promist, pro-mist
holy: hollywood
hbm: hollywood, blackmagic
mic: microphone
lav: lavalier, mic
boom: pole
ifb: foldback, headset
tc: timecode
sync: timecode, lockit
sdi: bnc
dtap: d-tap, p-tap, ptap
cstand: century
kino: kinoflo
softbox: chimera
chimera: softbox
flag: cutter
evf: viewfinder
vf: viewfinder
mon: monitor
1ac: focuspuller
2ac: clapperloader
dp: cinematographer, dop
dop: cinematographer, dp
op: operator
cam: camera
cameras: camera
lenses: lens
batteries: battery
lights: light
monitors: monitor
mics: mic, microphone
microphones: microphone, mic
cables: cable
cards: card
filters: filter
mounts: mount
stands: stand
bags: bag
cases: case
tripods: tripod
motors: motor
transmitters: transmitter, tx
receivers: receiver, rx
panels: panel
adapters: adapter
ii: 2
iii: 3
iv: 4
vi: 6
vii: 7
viii: 8
ix: 9
blackmagic: bmd, blackmagicdesign
bmd: blackmagic
bmpcc: pocket
cookeoptics: cooke
carlzeiss: zeiss
cinealta: venice
pocketcamera: bmpcc, pocket
s4i: s4
cp3: cp.3
anamorphic: ana, scope
scope: anamorphic
ana: anamorphic
primes: prime
zooms: zoom
cine: cinema
spotlight: spot
par: parabolic
s60c: skypanel
softlight: soft
polariser: polarizer
polarizer: polariser
diffusion: diffuser, filter
matty: mattebox, matte
prores: pro, res
arriraw: raw
braw: raw
redcode: r3d, raw
h265: hevc
hevc: h265
h264: avc
uhd: 4k
4k: uhd
gaffer: clt
focuspuller: 1ac
clapperloader: 2ac
scripty: script, continuity
brackets: bracket
clamps: clamp
trolleys: trolley
carts: cart
hoses: hose
flags: flag, cutter
uniklemme: super clamp, superclamp, clamp
superclamp: super clamp, clamp
cardellini: clamp
cardelini: cardellini
mafer: clamp
vice: vise
vise: vice
magicarm: magic, gelenkarm
gelenkarm: magic, magicarm, articulated
israeli: noga
deadcat: windjammer, windshield
windjammer: deadcat, windshield
puschel: windjammer, deadcat, windshield
tonangel: boom
blimp: zeppelin, windshield
zeppelin: blimp, windshield
stinger: extension
stativ: tripod
stative: tripods, tripod
klemme: clamp
klemmen: clamp, clamps
akku: battery, batteries
akkus: battery, batteries
objektiv: lens
objektive: lens, lenses
scheinwerfer: lights, light, lamp, fixture
leuchte: lights, light, lamp
licht: lights, light
kabel: cable
verlangerung: extension
kabeltrommel: drum, reel
funkstrecke: transmitter, receiver
funk: wireless
funkscharfe: fiz
mikrofon: microphone, mic
mikro: microphone, mic
kopfhorer: headphones, headphone, headset
windschutz: windshield, windjammer, deadcat
stufenlinse: fresnel
nebelmaschine: fog, hazer
nebel: fog, haze
apfelkiste: apple
sandsack: sandbag
sandsacke: sandbag, sandbags
galgen: boom
ladegerat: charger
ladegerate: charger, chargers
speicherkarte: card, media
netzteil: psu, adapter
strom: power
stromkabel: power
empfanger: receiver, rx
stecker: connector, plug
koffer: case
tasche: bag
rucksack: backpack
kran: crane, jib
folie: gel, filter
farbfolie: gel, filter
diffusor: diffusion, diffuser
reflektor: reflector, bounce
torblende: barn, doors, barndoor
flugeltor: barn, doors
gaffa: gaffer
panzertape: gaffer, duct
klebeband: tape
englander: adjustable, wrench
inbus: allen
leiter: ladder
wagen: cart, dolly
zubehor: accessory, accessories
kompendium: matteboxes, mattebox, matte
mattbox: matteboxes, mattebox, matte
stativkopf: head
schwenkkopf: head
fluidkopf: head
neiger: head
dreibein: tripod
einbein: monopod
babystativ: legs
spinne: spreader
schulterstutze: shoulder
schulterpolster: shoulder
handgriff: grip, grips, handle, handles
handgriffe: grip, grips, handle
rohr: rod, rods
rohre: rod, rods
leichtstutze: rod, rods
objektivstutze: support
sonnenblende: hood
gegenlichtblende: hood
verlaufsfilter: grad
polfilter: polarizer, pola
nahlinse: diopter
nahlinsen: diopter
klappe: slate
filmklappe: slate
regenschutz: rain
regenhulle: rain
festplatte: drive, ssd
lesegerat: reader
onboard: monitors, monitor
follow: fiz
folgefokus: fiz
scharfe: fiz, focus
entfernungsmesser: distance
bildfunk: transmitter, receiver
funkmikro: wireless
ansteckmikro: lavalier, lav
mischpult: mixer
schwebestativ: steadicam
schiene: rail, track
schienen: rail, track
wechselplatte: plate
fahne: flag
fahnen: flag
rahmen: frame
styropor: poly
wabe: honeycomb
lampe: lights, light, lamp
fernbedienung: remote, controller
lassoband: tape
isoband: tape
klett: velcro
kabelbinder: ties
druckluft: compressed
edding: marker, markers
focus: fiz
makro: macro
kamera: camera, cameras
kopf: head, heads
anamorph: anamorphic
festbrennweite: prime
festbrennweiten: prime, primes
handrad: handunits
`

/** Abbreviations, plurals, German and set words, in normalised form, with their plain English words. */
export const SEARCH_SYNONYMS: ReadonlyMap<string, readonly string[]> = new Map(
  table
    .trim()
    .split('\n')
    .map((line) => {
      const [word = '', meanings = ''] = line.split(': ')
      return [word, meanings.split(', ')] as const
    }),
)

/** The related words of a word, both ways: what it stands for, then what stands for it. */
export const synonymLookup: ReadonlyMap<string, ReadonlySet<string>> = (() => {
  const related = new Map<string, Set<string>>()
  for (const [word, meanings] of SEARCH_SYNONYMS) related.set(word, new Set(meanings))
  for (const [word, meanings] of SEARCH_SYNONYMS)
    for (const meaning of meanings) {
      const words = related.get(meaning)
      if (words) words.add(word)
      else related.set(meaning, new Set([word]))
    }
  return related
})()
