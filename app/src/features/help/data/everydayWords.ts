// Each line holds words that people use for one thing; a word may stand in several. Topics say "Beleg", people type
// "Kassenzettel". Inflected forms are found by themselves, irregular ones stand here.
export const germanWords = `
arbeitszeit arbeitsstunden stunden stundenzettel zeiterfassung gearbeitet arbeitstag schicht dienst überstunden
feierabend arbeitsende drehschluss schluss
arbeitsbeginn drehbeginn callzeit anfangen losgehen antreten
gage lohn gehalt bezahlung honorar verdienst tagessatz stundensatz
überstunden mehrarbeit nachtarbeit nachtzuschlag sonntagsarbeit wochenende zuschlag feiertagszuschlag sonntag samstag feiertag
pause mittagspause ruhezeit
spesen diäten reisekosten fahrtkosten auslagen kilometergeld verpflegungspauschale tagegeld hotel übernachtung bahnticket zugticket benzin tanken taxi verpflegung
beleg quittung bon kassenbon kassenzettel kaufbeleg strafzettel parkschein beleg abrechnung kaufbeleg
rechnung faktura abrechnung abrechnen
stornieren storno annullieren korrektur gutschrift falsch berichtigen rückgängig
mahnung mahnen zahlungserinnerung überfällig säumig verzug zahlungsverzug inkasso schuldet
zahlen bezahlen überweisen überwiesen begleichen zahlung
geld kohle knete betrag
angebot kostenvoranschlag kva offerte preisangebot
auftrag auftragsbestätigung bestellung zusage
bargeld bar kasse kassenbuch wechselgeld münzen portokasse scheine trinkgeld
bank sparkasse volksbank bankkonto girokonto kontoauszug überweisung zahlungseingang iban
steuer finanzamt umsatzsteuer mehrwertsteuer mwst ust voranmeldung steuererklärung elster
steuerberatung steuerberater steuerberaterin buchhalter buchhalterin
abschreibung abschreiben afa absetzen absetzbar wertverlust
gewinn überschuss ertrag verdient verdienen lohnen gelohnt übrig
kosten budget etat kalkulation preis teuer kostet ausgegeben
billig günstig günstiger billiger preisvergleich vergleichen
rabatt nachlass skonto
kunde kundin kunden auftraggeber auftraggeberin klient firma agentur auftraggeber
kaputt defekt beschädigt gebrochen zerbrochen gesprungen zerkratzt schaden heruntergefallen runtergefallen funktioniert streikt wasserschaden funktionieren bruch riss sturz fallengelassen umgefallen geht nass
gestohlen geklaut diebstahl einbruch entwendet
verloren verschwunden fehlt vermisst verschollen futsch weg unauffindbar
reparatur reparieren werkstatt wartung service instandsetzung justieren kalibrieren kundendienst
versicherung versichert police neuwert wiederbeschaffungswert haftung
verleihen ausleihen vermieten untervermietung leihen borgen ausborgen
mieten miete verleih verleihhaus mietpreis
abholung abholen abholtermin
rückgabe zurückgeben zurückbringen zurück zurückkommen
gear equipment ausrüstung technik gerät geräte sachen kram zeug artikel teil teile stativ monitor lampe scheinwerfer dolly slider gimbal filter kabel item items tripod monitor light lamp dolly slider gimbal filter cable
akku akkus batterie batterien
ladegerät lader aufladen laden
strom leistung watt verbrauch energie strombedarf
laufzeit durchhalten reichen leer
objektiv linse optik glas brennweite
schärfe fokus scharf unscharf schärfentiefe tiefenschärfe
stativ dreibein
kabel leitung stecker
speicherkarte karte karten medien chip formatieren
festplatte festplatten ssd laufwerk
kopieren überspielen offload
backup sicherheitskopie sicherung sichern datensicherung
drehbuch skript script fassung dialogbuch szenen
szene szenen bild storyboard
dispo tagesdispo callsheet drehinfo wann drehplan
drehtag dreh drehtage drehs
verschieben verlegen verschoben schieben verlegt umlegen ändern umplanen vorziehen
termin verabredung kalender
wetter regen regnen sonne wind gewitter schnee sturm sonnenuntergang sonnenaufgang vorhersage heiß kalt
drehort location set motiv
navigation anfahrt route hinkommen losfahren strecke
assistent assistentin assistenz
crew team leute mannschaft mitarbeiter kamerateam besetzung personal kamerateam beleuchter oberbeleuchter kameramann kamerafrau tonmann fahrer gaffer grip driver operator member members
kollegin kollege mitarbeiterin partner partnerin freund freundin
einladen einladung mitmachen mitarbeiten dazuholen hinzufügen aufnehmen mitglied rausnehmen rauswerfen
teilen freigeben zeigen link schicken senden weitergeben
ansehen anschauen angucken lesen mitlesen
verbergen verstecken ausblenden unsichtbar verheimlichen
telefon handy smartphone iphone android mobil
rechner computer laptop notebook pc mac
tablet ipad telefon
netz internet wlan empfang funkloch verbindung netzwerk offline signal mobilfunk
passwort kennwort pin
anmelden einloggen login reinkommen ausgesperrt
abmelden ausloggen
konto account benutzerkonto nutzerkonto
löschen entfernen wegwerfen weggeworfen papierkorb gelöscht
wiederherstellen zurückholen retten
ändern bearbeiten anpassen korrigieren umändern überarbeiten überarbeitet umstellen
änderung änderungen anders unterschied neu
absturz abgestürzt hängt eingefroren reagiert stürzt hängen lädt weiß
langsam lahm ruckelt träge
sprache deutsch englisch übersetzen sprache umstellen
dunkel nachtmodus hell schwarz blendet
schrift schriftgröße buchstaben
tastenkürzel tastatur taste shortcut kurzbefehl
benachrichtigung mitteilung nachricht push meldung hinweis benachrichtigungen mitteilungen nerven bimmelt stummschalten
erinnerung erinnern wecker
drucken ausdrucken drucker papier
etikett aufkleber sticker barcode strichcode beschriften beschriftung
unterschrift unterschreiben unterschrieben signatur signieren quittieren
vertrag arbeitsvertrag anstellung angestellt
zoll carnet ausland grenze schweiz norwegen england türkei usa marokko serbien zollamt ausfuhr spanien kroatien kanada japan afrika
flug fliegen flugzeug flughafen flieger
schauspieler schauspielerin darsteller cast statist komparse rolle
allergie vegetarisch vegetarier vegan unverträglichkeit essen catering ernährung diät glutenfrei laktose
zusammenfügen verbinden vereinen zusammenführen aneinander
verkleinern komprimieren kleiner megabyte mb dateigröße schrumpfen mail anhang
umwandeln konvertieren
seite seiten seitenzahl seitenzahlen blatt
vorlage muster standard
wiederkehrend monatlich monat regelmäßig jährlich dauerrechnung jede woche monats immer abo
suchen finden gefunden auffinden aufspüren liegt
telefonnummer nummer anrufen erreichen telefonieren
krank ausfall vertretung ersatz einspringen krankmeldung absage absagen
urlaub abwesend verfügbar frei zeit verfügbarkeit freie
ki künstliche intelligenz chatgpt chatbot
bedeuten bedeutung begriff abkürzung heißt
mehrere alle gleichzeitig gesammelt
einstellen optionen einstellungen
kaufen gekauft kauf kaufpreis anschaffung
verkaufen verkauf wiederverkauf
logo briefkopf briefpapier design
schulden schuldet offen aussenstände
adresse anschrift straße
gewicht wiegen wiegt schwer kilo kg
foto fotos fotografieren fotografiert knipsen aufnahme
hochladen importieren import einlesen reinladen ablegen einfügen
herunterladen exportieren export download mitnehmen
parken parkplatz parkhaus
krankenhaus notfall arzt notarzt
liste tabelle übersicht excel aufstellung
umbenennen name titel heißt
produktionsleitung produktion chef chefin produzent produzentin
lager regal bestand inventur inventar
umziehen umzug übertragen wechseln wechsel
rückgängig versehen versehentlich vertippt
verschlüsseln verschlüsselung geheim vertraulich nda datenschutz sicher
bildrate fps auflösung codec format seitenverhältnis
take klappe einstellung aufnahme
wasserzeichen stempel
ordner mappe ablage
abteilung department
zählen anzahl menge stückzahl wieviel
drohne genehmigung drehgenehmigung erlaubnis
kilometer kilometergeld fahrtenbuch fahrtkosten anreise
bewirtung restaurant gäste geschäftsessen
übergabe übergeben aushändigen ausgehändigt empfang abholer nachweis beweis
einteilen einplanen einsatzplan dienstplan
treffpunkt dispo bescheid informieren
vergessen liegengelassen zurückgelassen liegen
verlauf historie protokoll aktivität angefasst geändert
guthaben anzahlung abschlag teilrechnung vorschuss
kaution pfand sicherheit
privat geschäftlich trennen
sicher sichern gesichert gespeichert speichern
filmen drehen aufnehmen
bildschirm display anzeige darstellung
vergrößern größer lupe
dauer lange reicht laufzeit
verbinden koppeln verknüpfen
aktualisieren update neueste version
aussehen design layout gestaltung
konto löschen kündigen
lohnt lohnen rentabel rendite amortisiert
mitbringen mitbringt bringt anbieter beisteuern
packen einpacken koffer case kisten packliste
testen prüfen test check prep
nummerieren seriennummer gerätenummer
motor motoren fiz funkschärfe
mieter kundschaft entleiher
zinsen gebühr mahngebühr
vorführen präsentieren zeigen
verdunkeln dunkel nacht
hilfe support kontakt ansprechpartner fragen
vorschlag vorschlagen wunsch idee verbesserung
schnell blitzschnell rasch flott
wieviel anzahl platz speicherplatz terabyte gigabyte tb gb raw
box kiste matte kompendium gear
formatieren leeren überschreiben freimachen
anmelden login authenticator passkey sitzungen gehackt hacker
hinzugefügt gelöscht verschwunden weg
anfänger neuling einsteiger loslegen beginnen erste
buchhaltung buchführung bücher
mahngebühr verzugszinsen inkasso anwalt
jahresabschluss bilanz eür jahresende
einnahmen verdient umsatz eingenommen
ausgaben ausgegeben kosten
konflikt gleichzeitig überschrieben widerspruch beide doppelt
zusammenarbeit gemeinsam miteinander mitplanen mitarbeiten
genehmigung vorschrift
inventar besitze besitz gehört gehören
einsatz unterwegs draußen vermietet verliehen
gebrauchsanweisung anleitung handbuch bedienung
knopf schaltfläche symbol icon
verschicken senden schicken mailen weiterleiten
zusammenfassung bericht tagesbericht protokoll
notieren aufschreiben eintragen festhalten vermerken
vergleichen gegenüberstellen unterschied
wasser nass feucht regen
reihenfolge sortieren umsortieren ordnen
verzögerung verspätung spät
bearbeiter cutter schnitt postproduktion
datenmenge speicherplatz festplatte karten
preisliste leihpreis tagespreis mietpreis
firmenname firma firmendaten absender
schild namensschild beschriftung kameraschild
bestellung lieferung paket versand
navi karte maps wegbeschreibung
fernseher monitor
steuernummer finanzamt
kleinunternehmer steuerfrei umsatzsteuerfrei
abgelaufen ablauf frist gültig
feierabend wrap ende
rente sozialversicherung anstellung vertrag
gutachten schätzung wert zeitwert
zusammen gemeinsam beide miteinander einladen teilen
später früher verspätet verschieben
drehkosten produktionskosten budget ausgegeben geplant
`

/**
 * The line break is what parts one meaning from the next, so joining two lines joins their
 * meanings. "charge" stands with "invoice" in one line and with "battery" words such as "charger"
 * in another; as one line, bills and chargers would count as the same thing. Spaces part the
 * words, so an entry can't be a phrase: "left behind" is two words here. Irregular forms are
 * written out, as in "spend spent" or "forgot forgotten". The text begins and ends with a line
 * break, so splitting it into lines gives an empty first and last piece.
 */
export const englishWords = `
hours timesheet worked shift working worked overtime
wrap finish home
pay wage wages salary fee rate paycheck earn earnings
overtime extra night weekend sunday holiday
break lunch
expenses expense allowance travel mileage costs reimburse reimbursed reimbursement hotel taxi train fuel petrol food meals
receipt ticket slip proof
petrol gas fuel diesel
invoice bill billing charge wrong
cancel void credit correction refund
overdue late unpaid reminder dunning owes owe debt
pay paid payment payed transfer money
quote estimate offer bid price proposal
order confirmation commitment
cash till coins change float tip petty
bank account statement transfer
tax taxes vat irs accountant bookkeeper
depreciation depreciate deduct
profit earned worth margin left
cost costs budget spend spent spending expensive
cheap cheaper cheapest compare comparison
discount rebate
client customer agency company producer production
broken damaged damage cracked scratched smashed dropped fell defective faulty wet water work working snapped shattered
stolen theft robbed thief burglary
lost missing gone disappeared vanished
repair fix service maintenance workshop
insurance insured insure policy coverage
lend lending lent loan borrow borrowed
rental rent hire renting
pickup collect fetch
return returned back
gear equipment kit stuff things
battery batteries
charger charge charging
power watt watts electricity consumption draw
runtime last die drain empty
lens lenses glass optics
focus sharp blurry
card cards memory media sd
drive drives disk ssd harddrive
copy duplicate clone offload
backup save safe
script screenplay draft
scene scenes shot shots
callsheet calltime call
shoot shooting filming
move postpone postponed delay delayed reschedule rescheduled shift later earlier moved
appointment event calendar date
weather rain raining sun sunny wind storm snow sunset sunrise forecast hot cold thunder freezing
location set place
directions navigate navigation route drive driving
assistant assistants ac
crew team people staff
colleague coworker friend partner
invite invitation join add member members kick remove
share sharing link show
view read look watch
hide hidden conceal secret
phone iphone android mobile cell
computer laptop pc mac
tablet ipad phone
network internet wifi signal reception connection offline online
plane flight airplane flying
password passcode pin
login signin locked
logout signout
delete remove erase trash deleted
restore recover retrieve undelete
edit change modify adjust alter correct
frozen freeze stuck hang crash crashed blank white loading loads load empty
slow sluggish laggy
language english german translate
dark night bright brightness black
font text letters size
shortcut shortcuts keys hotkey keyboard
notification notifications alert alerts message reminder notify noisy annoying mute silence
print printing printer paper
label labels sticker stickers barcode tag tags
sign signature signed signing
contract agreement deal
customs carnet border abroad foreign country switzerland norway uk usa spain canada japan africa europe overseas passport
actor actress cast extra talent
diet vegan vegetarian allergy allergies allergic food catering eat gluten lactose meal lunch
merge combine join together
compress smaller shrink megabytes mb size
convert turn
page pages
template standard preset usual
recurring monthly repeat repeating regular subscription yearly month every always
search find locate
number call phone ring reach
sick ill replacement replace flu
free available availability busy time holiday vacation off
ai chatgpt chatbot robot
mean meaning definition term abbreviation
several many multiple bulk all
buy bought purchase
sell sold selling
logo letterhead branding design
address street
weight weigh weighs heavy pounds kilos
photo photos picture photograph snap
upload import load attach
download export
parking park garage
hospital emergency doctor
list table overview spreadsheet excel
rename name title
producer production boss manager
inventory stock shelf storage warehouse
transfer migrate switch move
undo mistake accident accidentally oops revert
encrypt encryption secret private privacy nda safe secure
framerate fps resolution codec format ratio
take slate roll
watermark stamp
folder directory
count quantity number amount
permit permission drone
mileage miles kilometers logbook
hospitality restaurant guests dinner
handover handed proof evidence confirm received
assign roster schedule plan
inform everybody everyone crew
forgot forgotten left behind
history activity log touched edited changed
deposit advance prepayment downpayment
save saved saving safe
screen display monitor
zoom bigger enlarge
long runtime last
connect link pair
update newest latest version
look design layout style
account cancel close
worthwhile worth profitable return
bring brings provider supply source
pack packing case boxes
test check prep
serial number id
motor motors fiz
renter borrower
interest fee late
present show demo
support contact help question
suggest suggestion wish idea improvement feature
fast quick quickly rapid
space terabytes gigabytes tb gb raw media cards
box matte filter gear
buy buying purchase own
outstanding open pending still waiting
format wipe erase empty reuse
login password passkey authenticator sessions hacked hacker
beginner newbie start begin first
books bookkeeping accounting
interest lawyer collection dunning
earned income revenue turnover
conflict overwritten simultaneously both contradict
together collaborate collaboration cooperate
own belongs belong possess
out away rented lent
manual instructions guide tutorial documentation
button icon symbol
send mail email forward
summary report recap
note notes write record jot
order sort arrange reorder sequence
delay late behind
editor editing post cutter log report
sender company details business
sign tag nameplate name
delivery parcel shipping order
satnav gps maps map route
expired expire valid deadline due
estimate valuation value worth
reserve reserved book booked booking
picture image storyboard moodboard
scratch dent bent torn
crew hire engage employ contract
together people both everybody share invite
later earlier late move
reimburse refund own pocket expense
hire rent rental lend
remove kick fire leave access
`

/** Words that say when, how or for whom: what a question is about stands beside them. */
export const sideWords = `
heute morgen gestern übermorgen tag tage woche wochen monat jahr montag dienstag mittwoch donnerstag freitag samstag
letzte letzten letzter letztes letztem nächste nächsten nächster neu neue neuen neues alt alte alten ganze ganzen erste
ersten zwei drei groß klein falsch richtig schnell lange zeit job arbeit chef kollege kollegin freund freundin
projekt dreh gear liste gearliste eintragen ändern schreiben geschrieben führen legen stellen holen starten anfangen
fragt fragen alles datei doppelt dabei wissen zeigen gefunden hinzufügen gebrauchen nutzen kommt sonntag
kamera objektiv objektive optik optiken stativ monitor filter kabel
januar februar märz april mai juni juli august september oktober november dezember
ahnung idee leider glaube denke weiß sicher vielleicht plötzlich ständig dauernd überhaupt irgendwo irgendwie irgendwas
irgendjemand genau komisch seltsam wirklich ziemlich total echt manchmal später früher vorhin gleich endlich sofort halb
seite stelle sache leute mann frau person mensch kind haus auto tür wasser abend nacht mittag uhr stunde minute fertig
möglich richtig einfach schwer leicht gut schlecht besser schlimm voll leer offen zu gegen ohne unter über zwischen
benutzen verwenden versuchen probieren klappen passieren setzen tun bleiben dauern denken reden sagen meinen glauben kennen
einzeln nächstes anderes anderer andere beide beim meisten wenig wenige bisschen nötig wichtig selbst wegen statt
raus rein rauf runter niemand keiner gemerkt bemerkt sagt erzählt gesagt angeblich eigentlich extra unbedingt dringend nervt ärgert blöd mist
today tomorrow yesterday day days week weeks month year monday tuesday wednesday thursday friday saturday last next new
old whole first two three big small wrong right quick quickly long time job work boss colleague friend assistant
project shoot gear list change write start keep hold who money back only show way know look found add use sunday
idea clue maybe suddenly always never sometimes somewhere somehow something really pretty quite actually exactly strange
weird later earlier finally immediately half page place thing man woman person kid house door evening night noon hour minute
done ready possible easy hard good bad better worse full between under over without against around before behind
camera lens lenses tripod monitor filter cable
try put set give turn happen think tell say mean believe want like let need seem look going thing stuff lot bit few only
other another each both most little important because instead self single already again once
over nobody noticed told said ask asked stand off urgent annoying annoys stupid damn please
january february march may june july october december
`
