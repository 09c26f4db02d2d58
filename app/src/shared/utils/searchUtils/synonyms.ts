import { normalizeSearchText } from './normalize'

// Each line: the word as people write it, then what it also stands for in normalised form, parted by commas. A plural
// comes before its singular, which would already be found at its start. Every meaning has to name the thing by itself:
// with "cable" beside it, "dtap" would find all cables.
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
pbag: power bag, powerbag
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
1ac: 1st ac, focus puller, focuspuller, 1. kameraassistenz
2ac: 2nd ac, clapper loader, clapperloader, 2. kameraassistenz
dp: cinematographer, dop, director of photography, kameramann, kamerafrau, bildgestalt
dop: cinematographer, dp, director of photography, kameramann, kamerafrau, bildgestalt
cinematographer: director of photography, kameramann, kamerafrau, bildgestalt
Kameramann: dop, dp, cinematographer, director of photography, kamerafrau, bildgestalt
Kamerafrau: dop, dp, cinematographer, director of photography, kameramann, bildgestalt
Bildgestaltung: dop, dp, cinematographer, director of photography, kameramann, kamerafrau
Kameraassistent: 1st ac, 2nd ac, 1ac, 2ac, focus puller, clapper loader
Kameraassistenz: 1st ac, 2nd ac, 1ac, 2ac, focus puller, clapper loader
Regieassistent: 1st ad, 2nd ad, assistant director
Regieassistenz: 1st ad, 2nd ad, assistant director
Tonmeister: sound mixer, sound recordist
Maskenbild: make up, makeup
Kostümbild: costume designer, wardrobe
Requisite: props, prop master
Produktionsleitung: production manager, upm
Aufnahmeleitung: location manager, unit manager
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
gaffer: clt, oberbeleucht
Oberbeleuchter: gaffer
Oberbeleuchterin: gaffer
Oberbeleuchtung: gaffer
focuspuller: 1ac
clapperloader: 2ac
scripty: script, continuity
continuity: script supervisor
brackets: bracket
clamps: clamp
trolleys: trolley
carts: cart
hoses: hose
flags: flag, cutter
Gummihuhn: ronin 4d
Uniklemme: super clamp, superclamp, clamp
superclamp: super clamp, clamp
cardellini: clamp
cardelini: cardellini
mafer: clamp
vice: vise
vise: vice
magicarm: magic, gelenkarm
Gelenkarm: magic, magicarm, articulated
israeli: noga
deadcat: windjammer, windshield
windjammer: deadcat, windshield
Puschel: windjammer, deadcat, windshield
Tonangel: boom
blimp: zeppelin, windshield
zeppelin: blimp, windshield
stinger: extension
Stativ: tripod
Stative: tripods, tripod
Klemme: clamp
Klemmen: clamp, clamps
Akku: battery, batteries
Akkus: battery, batteries
Objektiv: lens
Objektive: lens, lenses
Scheinwerfer: lights, light, lamp, fixture
Leuchte: lights, light, lamp
Licht: lights, light
Kabel: cable
Verlängerung: extension
Kabeltrommel: drum, reel
Funkstrecke: transmitter, receiver
Funk: wireless
Funkschärfe: fiz
Mikrofon: microphone, mic
Mikro: microphone, mic
Kopfhörer: headphones, headphone, headset
Windschutz: windshield, windjammer, deadcat
Stufenlinse: fresnel
Nebelmaschine: fog, hazer
Nebel: fog, haze
Apfelkiste: apple
Sandsack: sandbag
Sandsäcke: sandbag, sandbags, sandsack
Galgen: boom
Ladegerät: charger
Ladegeräte: charger, chargers
Speicherkarte: card, media
Netzteil: psu, power supply
Strom: power
Stromkabel: power
Empfänger: receiver, rx
Stecker: connector, plug
Koffer: case
Tasche: bag
Rucksack: backpack
Kran: crane, jib
Folie: gel, filter
Farbfolie: gel, filter
Diffusor: diffusion, diffuser
Reflektor: reflector, bounce
Torblende: barn, doors, barndoor
Flügeltor: barn, doors
Gaffa: gaffer
Panzertape: gaffer, duct
Klebeband: tape
Engländer: adjustable, wrench
Inbus: allen
Leiter: ladder
Wagen: cart, dolly
Zubehör: accessory, accessories
Kompendium: matteboxes, mattebox, matte
Mattbox: matteboxes, mattebox, matte
Stativkopf: head
Schwenkkopf: head
Fluidkopf: head
Neiger: head
Dreibein: tripod
Einbein: monopod
Babystativ: legs
Spinne: spreader
Schulterstütze: shoulder
Schulterpolster: shoulder
Handgriff: grip, grips, handle, handles
Handgriffe: grip, grips, handle
Rohr: rod, rods
Rohre: rod, rods
Leichtstütze: rod, rods
Objektivstütze: support
Sonnenblende: hood
Gegenlichtblende: hood
Verlaufsfilter: grad
Polfilter: polarizer, pola
Nahlinse: diopter
Nahlinsen: diopter
Klappe: slate
Filmklappe: slate
Regenschutz: rain
Regenhülle: rain
Festplatte: drive, ssd
Lesegerät: reader
onboard: monitors, monitor
follow: fiz
Folgefokus: fiz
Schärfe: fiz, focus
Entfernungsmesser: distance
Bildfunk: transmitter, receiver
Funkmikro: wireless
Ansteckmikro: lavalier, lav
Mischpult: mixer
Schwebestativ: steadicam
Schiene: rail, track
Schienen: rail, track
Wechselplatte: plate
Fahne: flag
Fahnen: flag
Rahmen: frame
Styropor: poly
Wabe: honeycomb
Lampe: lights, light, lamp
Fernbedienung: remote, controller
Lassoband: tape
Isoband: tape
Klett: velcro
Kabelbinder: ties
Druckluft: compressed
Edding: marker, markers
focus: fiz
Makro: macro
Kamera: camera, cameras
Kopf: head, heads
Anamorph: anamorphic
Festbrennweite: prime
Festbrennweiten: prime, primes
Handrad: handunits
Zoomobjektiv: zoom
Feldmonitor: monitor, monitors
Schärfeziehanlage: fiz
Effektfilter: diffusion
Röhre: tube
Kunstlicht: tungsten
Tageslicht: hmi
Käfig: cage, cages
Kamerawagen: cart, carts
Kamerastativ: tripod, tripods
Getriebekopf: geared head
Bodenspinne: spreader
Graufilter: nd
Anamorphoten: anamorphic
Videofunke: transmitter, receiver
Verlängerungskabel: extension
Steckdosenleiste: power strip
Mehrfachsteckdose: power strip
Optiktuch: lens tissue
Reinigung: cleaning
`

const rows = table
  .trim()
  .split('\n')
  .map((line) => {
    const [written = '', meanings = ''] = line.split(': ')
    return { written, word: normalizeSearchText(written), meanings: meanings.split(', ') }
  })

/** Abbreviations, plurals, German and set words, in normalised form, with their plain English words. */
export const SEARCH_SYNONYMS: ReadonlyMap<string, readonly string[]> = new Map(
  rows.map(({ word, meanings }) => [word, meanings]),
)

/** Synonyms as people write them: "Ladegerät" for "ladegerat". */
export const writtenSynonyms: ReadonlyMap<string, string> = new Map(
  rows.map(({ word, written }) => [word, written]),
)

/** The related words of a word, both ways: what it stands for, then what stands for it. */
export const SYNONYM_SETS: ReadonlyMap<string, ReadonlySet<string>> = (() => {
  const related = new Map<string, Set<string>>()
  for (const [word, meanings] of SEARCH_SYNONYMS) related.set(word, new Set(meanings))
  for (const [word, meanings] of SEARCH_SYNONYMS) {
    for (const meaning of meanings) {
      const words = related.get(meaning)
      if (words) words.add(word)
      else related.set(meaning, new Set([word]))
    }
  }
  return related
})()
