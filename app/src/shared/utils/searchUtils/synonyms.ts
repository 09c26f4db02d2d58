// Each line: the word as people type it, then what it also stands for, parted by commas. A plural comes before its
// singular, which would already be found at its start.
const table = `
tx: transmitter
rx: receiver
trx: transceiver
rxtx: transceiver
wrls: wireless
fiz: focus, iris, zoom
wcu: wireless, compact, unit
cforce: motor
lcs: lens, control, system
np: npf, sony, battery
npf: np, sony, battery
vmount: v, mount, battery
goldmount: gold, mount, battery, ab, anton, bauer
ab: anton, bauer, gold, mount
pbag: power, bag
dtp: dtap, d-tap, ptap, p-tap
ptap: dtp, dtap, d-tap, p-tap
cfast: c-fast, card, media
sd: sdxc, sdhc, card, media
ssd: solid, state, drive, media
cf: compact, flash, card, media
dsmc2: red, dsmc
dsmc3: red, dsmc
lf: large, format
ff: full, frame
s35: super, 35
mft: micro, four, thirds
pl: positive, lock, mount
ef: canon, mount
rf: canon, mount
e: sony, mount
l: leica, panasonic, mount
fz: sony, mount
m: leica, mount
vario: zoom
nds: nd, filter, neutral, density
nd: neutral, density, filter
vnd: variable, nd, filter
pola: polarizer, filter
cpl: circular, polarizer, filter
mb: matte, box
lmb: light, matte, box
smb: studio, matte, box
promist: pro-mist, filter, diffusion
bpm: black, pro-mist, filter
holy: hollywood, black, magic, hbm, filter
hbm: hollywood, black, magic, filter
cfs: classic, soft, filter
mic: microphone
lav: lavalier, mic
boom: pole, mic
xlr: audio, cable
ifb: foldback, headset
tc: timecode
sync: timecode, lockit, tentacle
sdi: video, cable
hdmi: video, cable
bnc: sdi, video, cable, timecode
lemo: power, cable, connector
dtap: d-tap, p-tap, ptap, power, cable
hmi: hmi, daylight, lamp
led: light, panel
cstand: century, stand
combo: stand
beefy: baby, stand
kino: kinoflo, light
skypanel: arri, led, panel, light
aputure: led, light
softbox: soft, light
chimera: softbox
flag: cutter
evf: electronic, viewfinder
vf: viewfinder
mon: monitor
rxmon: receiver, monitor
1ac: first, assistant, camera, focus, puller
2ac: second, assistant, camera, clapper, loader
dp: director, of, photography, cinematographer, dop
dop: director, of, photography, cinematographer, dp
dit: digital, imaging, technician
op: camera, operator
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
litepanels: led, panel, light
blackmagic: bmd, blackmagicdesign
bmd: blackmagic
bmpcc: blackmagic, pocket, cinema
cookeoptics: cooke
carlzeiss: zeiss
alexa35: a35
cinealta: venice
pocketcamera: bmpcc, pocket
lpl: large, positive, lock
s4i: cooke, s4
cp3: cp.3, compact, prime
anamorphic: ana, scope
scope: anamorphic
ana: anamorphic
primes: prime
zooms: zoom
cine: cinema
spotlight: spot, light
par: parabolic, light
s60c: skypanel
softlight: soft, light
ircut: ir, cut, filter
polariser: polarizer
polarizer: polariser
diffusion: diffuser, filter
matty: matte, box
prores: pro, res
arriraw: raw
braw: raw
redcode: r3d, raw
h265: hevc
hevc: h265
h264: avc
uhd: 4k
4k: uhd
gaffer: chief, lighting, tech, clt
keygrip: key, grip, chief
bestboy: best, boy, bb
bbelectric: best, boy, electric
bbgrip: best, boy, grip
focuspuller: 1ac, first, assistant, camera
clapperloader: 2ac, second, assistant, camera
scripty: script, supervisor, continuity
bts: behind, scenes
brackets: bracket
clamps: clamp
trolleys: trolley
carts: cart
hoses: hose
flags: flag, cutter
gummihuhn: ronin, 4d
uniklemme: super clamp, superclamp, clamp
superclamp: super clamp, clamp
cardellini: clamp
cardelini: cardellini
mafer: clamp
vice: vise
vise: vice
magicarm: magic, arm, gelenkarm
gelenkarm: magic, arm, articulated
israeli: noga, arm
deadcat: windjammer, windshield
windjammer: deadcat, windshield
puschel: windjammer, deadcat, windshield
tonangel: boom, pole
blimp: zeppelin, windshield
zeppelin: blimp, windshield
stinger: extension, cable
stativ: tripod
stative: tripods, tripod
klemme: clamp
klemmen: clamp, clamps
akku: battery
akkus: battery, batteries
objektiv: lens
objektive: lens, lenses
scheinwerfer: lights, light, lamp, fixture
leuchte: lights, light, lamp
licht: lights, light
kabel: cable
verlangerung: extension, cable
kabeltrommel: cable, drum, reel
funkstrecke: wireless, transmitter, receiver
funk: wireless
funkscharfe: wireless, focus, fiz
mikrofon: microphone, mic
mikro: microphone, mic
kopfhorer: headphones, headphone, headset
windschutz: windshield, windjammer, deadcat
stufenlinse: fresnel
nebelmaschine: fog, machine, hazer
nebel: fog, haze
apfelkiste: apple
sandsack: sandbag
sandsacke: sandbag, sandbags
galgen: boom, arm, offset
ladegerat: charger
ladegerate: charger, chargers
speicherkarte: memory, card, media
netzteil: power, supply, psu, adapter
strom: power
stromkabel: power, cable
empfanger: receiver, rx
stecker: connector, plug
koffer: case
tasche: bag, case
rucksack: backpack, bag
kran: crane, jib
folie: gel, filter
farbfolie: gel, filter
diffusor: diffusion, diffuser
reflektor: reflector, bounce
torblende: barn, doors, barndoor
flugeltor: barn, doors
gaffa: gaffer, tape
panzertape: duct, tape, gaffer
klebeband: tape
englander: adjustable, wrench
inbus: allen, hex, key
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
follow: focus, fiz
folgefokus: focus, fiz
scharfe: focus, fiz
entfernungsmesser: distance
bildfunk: wireless, transmitter, receiver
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
styropor: poly, bead
wabe: honeycomb
lampe: lights, light, lamp
fernbedienung: remote, controller
lassoband: tape
isoband: tape
klett: velcro
kabelbinder: ties
druckluft: compressed
edding: marker, markers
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
