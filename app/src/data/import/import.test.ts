import { describe, expect, it } from 'vitest'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { groupImportedRows, parseGearListCsv, rowToGearItem } from '.'

describe('a gear list from a spreadsheet', () => {
  it.each([
    [
      'German headers',
      '\uFEFFMenge;Bezeichnung;Kategorie\r\n2;Akku;Strom\r\n',
      { quantity: '2', name: 'Akku', category: 'Strom' },
    ],
    ['tabs and an empty first cell', 'Qty\tItem\n\tAkku', { quantity: '', name: 'Akku' }],
    ['no headers', 'Akku,2,,rented', { name: 'Akku', quantity: '2', details: '', status: 'rented' }],
    ['a second name column', 'Item,Description,Qty\nAkku,,2', { name: 'Akku', quantity: '2' }],
    [
      'quoted cells',
      'name,notes\n"Monitor 7"" ","for A,\nnot B"',
      { name: 'Monitor 7"', details: 'for A,\nnot B' },
    ],
    ['a stray quote', 'name,qty\n"Monitor 7,2', { name: '"Monitor 7', quantity: '2' }],
  ])('is read with %s', (_, text, row) => {
    expect(parseGearListCsv(text).rows).toMatchObject([row])
  })

  it('comes back as it was exported', () => {
    const cells = ['-x', '=1+1;=2', 'a "b", c\nd', "it's"]
    expect(parseGearListCsv(buildCsv(['name', 'details', 'category', 'status'], [cells])).rows[0]).toEqual({
      name: '-x',
      details: '=1+1;=2',
      category: 'a "b", c\nd',
      status: "it's",
    })
  })

  it('is read in the encoding that the file has', async () => {
    expect(await readTextFile(new Blob([new Uint8Array([0x53, 0x74, 0xfc, 0x63, 0x6b])]))).toBe('Stück')
    expect(await readTextFile(new Blob(['Stück']))).toBe('Stück')
    // By a Mac: "Stück, Straße, 5 €"
    const mac = [...'St?ck, Stra?e, 5 ?'].map((sign) => sign.charCodeAt(0))
    mac[2] = 0x9f
    mac[11] = 0xa7
    mac[17] = 0xdb
    expect(await readTextFile(new Blob([new Uint8Array(mac)]))).toBe('Stück, Straße, 5 €')
    // A missing blank before "§" makes no Mac of it.
    const german = 'für Umsätze nach§19'
    const bytes = Uint8Array.from(german, (sign) => sign.charCodeAt(0))
    expect(await readTextFile(new Blob([bytes]))).toBe(german)
    expect(await readTextFile(new Blob([new Uint8Array([0xff, 0xfe, 0xfc, 0])]))).toBe('ü')
  })

  it.each([
    [
      'a title, categories in merged cells and headings on every page',
      'Gearliste;;;\nName:;Brot und Beton;;\n;;;\nPos.;Anz.;Gerät;Preis\nKAMERA;;;\n1;2;Body;450,00 €\n2;1;Griff;3,00 €\nPos.;Anz.;Gerät;Preis\nLICHT;;;\n3;4;Fläche;5,00 €',
      ['KAMERA 2 Body', 'KAMERA 1 Griff', 'LICHT 4 Fläche'],
    ],
    [
      'categories merged downwards and numbers called items',
      'Department\tItem #\tDescription\tQty\nCamera\t1\tBody\t2\n\t2\tGrip\t1\nLenses\t3\tZoom\t1',
      ['Camera 2 Body', 'Camera 1 Grip', 'Lenses 1 Zoom'],
    ],
    [
      'categories and no headings',
      'KAMERA\n2;Body\n1;Griff\n4;Akku\nLICHT\n1;Fläche\n3;Stativ',
      ['KAMERA 2 Body', 'KAMERA 1 Griff', 'KAMERA 4 Akku', 'LICHT 1 Fläche', 'LICHT 3 Stativ'],
    ],
    [
      'an item without a quantity among others, and all pieces summed up',
      'Artikel;Menge\nBody;1\nStativ;\nAkku;4\nPlatte;2\nGesamt;8',
      [' 1 Body', ' 1 Stativ', ' 4 Akku', ' 2 Platte'],
    ],
    ['quantities by another name', 'Gerät;Stückzahl;Mengeneinheit\nBody;2;Stk', [' 2 Body']],
    ['quantities that are ordered', 'Item;Qty needed\nBody;2', [' 2 Body']],
    [
      'more commas than semicolons',
      'Menge;Artikel;Beschreibung\n2;Body;Griff, Platte, Sucher, Akku',
      [' 2 Body (Griff, Platte, Sucher, Akku)'],
    ],
    [
      'the first category above the headings, and sums below',
      'Offer 4711;;\nKAMERA;;\nArtikel;Anzahl;Preis\nBody;2;450\nLICHT;;\nFläche;1;90\nSumme netto;;990\nMwSt 19 %;;188,10\nZahlbar sofort;;\nViele Grüße;;',
      ['KAMERA 2 Body', 'LICHT 1 Fläche'],
    ],
    [
      'as many categories as things, and a sum',
      'Item,Qty,Rate\nCAMERA,,\nBody,1,450\nLIGHTING,,\nPanel,2,90\nSubtotal,,630',
      ['CAMERA 1 Body', 'LIGHTING 2 Panel'],
    ],
    [
      'numbers before the categories, too, and sums of other names',
      'Pos;Artikel;Menge;Preis\n1;KAMERA;;\n1.1;Body;2;450\n1.2;Griff;1;3\n2;LICHT;;\n2.1;Fläche;1;90\n;Nettobetrag;;993\n;zzgl. 19 % USt;;189\n;Rechnungsbetrag;;1182',
      ['KAMERA 2 Body', 'KAMERA 1 Griff', 'LICHT 1 Fläche'],
    ],
    [
      'categories that have the sums of their lines beside them',
      'Artikel;Menge;Preis;Gesamt\nKAMERA;;;1.030,00 €\nBody;2;500,00 €;1.000,00 €\nGriff;1;30,00 €;30,00 €\nLICHT;;;90,00 €\nFläche;1;90,00 €;90,00 €\nNetto;;;1.120,00 €',
      ['KAMERA 2 Body', 'KAMERA 1 Griff', 'LICHT 1 Fläche'],
    ],
    [
      'the same sums beside the prices of single pieces',
      'Pos,Item,Qty,Rate\n1,CAMERA,,1030\n1.1,Body,2,500\n1.2,Grip,1,30\n2,LIGHTING,,90\n2.1,Panel,1,90',
      ['CAMERA 2 Body', 'CAMERA 1 Grip', 'LIGHTING 1 Panel'],
    ],
    [
      'items without a quantity that cost as much as the next one, or nothing',
      'Item,Qty,Rate\nCharger,,90\nPanel,1,90\nCable,,spare\nStand,2,\nTotal,,180',
      [' 1 Charger', ' 1 Panel', ' 1 Cable', ' 2 Stand'],
    ],
    [
      'quantities of which some are the sum of those below',
      'Item;Qty\nBody;1\nLamp;5\nMonitor;2\nLens;1\nTripod;1',
      [' 1 Body', ' 5 Lamp', ' 2 Monitor', ' 1 Lens', ' 1 Tripod'],
    ],
    [
      'an item without a quantity behind its own number',
      'Inventarnr;Artikel;Menge\n1001;Body;1\n1002;Akku;\n1003;Stativ;2\n1004;Kabel;2',
      [' 1 Body', ' 1 Akku', ' 2 Stativ', ' 2 Kabel'],
    ],
    [
      'no headings and no numbers',
      'Cooke S4, 25mm\nCooke S4, 32mm',
      [' 1 Cooke S4 (25mm)', ' 1 Cooke S4 (32mm)'],
    ],
    [
      'maker and model apart',
      'Manufacturer,Model,Qty\nARRI,Alexa 35,1\nARRI,ARRI LF,2',
      [' 1 ARRI Alexa 35', ' 2 ARRI LF'],
    ],
    [
      'maker and model beside a description',
      'Hersteller;Modell;Bezeichnung\nARRI;Alexa 35;Kamera\nSony;FX6;\nARRI;Hi-5;ARRI Hi-5 Set\n;650 W;Stufenlinse',
      [' 1 ARRI Alexa 35 (Kamera)', ' 1 Sony FX6', ' 1 ARRI Hi-5 Set', ' 1 Stufenlinse (650 W)'],
    ],
    ['a type beside the name', 'Maker,Type,Item\nARRI,Camera,Alexa 35', [' 1 ARRI Alexa 35 (Camera)']],
    [
      'two lists side by side',
      'Artikel;Anzahl;;Artikel;Anzahl\nBody;2;;Fläche;1\nGriff;1;;;',
      [' 2 Body', ' 1 Griff', ' 1 Fläche'],
    ],
    [
      'two lists side by side, of which the first has numbered lines',
      'Nr;Artikel;Anzahl;Artikel:;Anzahl\n1;Body;2;Fläche;1\n2;Griff;1;;',
      [' 2 Body', ' 1 Griff', ' 1 Fläche'],
    ],
    [
      'two lists that are headed by what they hold',
      'Kamera;Anzahl;;Licht;Anzahl\nBody;2;;Fläche;1',
      ['Kamera 2 Body', 'Licht 1 Fläche'],
    ],
    [
      'two columns of remarks',
      'Nr;Item;Notes;Qty;Notes\n1;Body;with grip;2;spare',
      [' 2 Body (with grip, spare)'],
    ],
    [
      'a category over each of them',
      'Kamera;;Licht;\nArtikel;Anzahl;Artikel;Anzahl\nBody;2;Fläche;1',
      ['Kamera 2 Body', 'Licht 1 Fläche'],
    ],
    ['notes in a column of their own', 'Menge;Artikel;Notizen\n2;Body;mit Cage', [' 2 Body (mit Cage)']],
    [
      'categories between lines without columns',
      'Kamera:\n- 1x Body\n- Akku x4\n\nLicht:\n- Flag',
      ['Kamera 1 Body', 'Kamera 4 Akku', 'Licht 1 Flag'],
    ],
    [
      'categories in capitals between counted lines',
      'KAMERA\n1x Body\n2x Akku\nLICHT\n4x Flag',
      ['KAMERA 1 Body', 'KAMERA 2 Akku', 'LICHT 4 Flag'],
    ],
    [
      'departments between lines of which some are counted',
      'Kamera\n\n1x Body\nAkku\n\nLicht\n\n4x Flag',
      ['Kamera 1 Body', 'Kamera 1 Akku', 'Licht 4 Flag'],
    ],
    [
      'things to pack that are called like departments',
      'Kamera\nLicht\nTasche',
      [' 1 Kamera', ' 1 Licht', ' 1 Tasche'],
    ],
    ['numbered lines', '1. Body\n2. Akku x4', [' 1 Body', ' 4 Akku']],
    ['bullets before the names', '- 2x Body\n• Bag\n- [ ] 3x Flag', [' 2 Body', ' 1 Bag', ' 3 Flag']],
    [
      'lines to tick',
      '[ ] 2x Body\n[x] Bag\n☐ 3x Flag\n✓Stand',
      [' 2 Body', ' 1 Bag', ' 3 Flag', ' 1 Stand'],
    ],
    ['bullets of a text program', '•\t2x Body\no\tBag', [' 2 Body', ' 1 Bag']],
    ['numbers of a text program', '1.\tBody\n2.\t3x Bag', [' 1 Body', ' 3 Bag']],
    ['numbers of a text program before columns', '1.\tBody\t1 Stk\n2.\tBag\t3 Stk', [' 1 Body', ' 3 Bag']],
    ['numbers before the names', '2x Body\n12 x Bag\n4 x 4 frame', [' 2 Body', ' 12 Bag', ' 1 4 x 4 frame']],
    [
      'numbers before the names alone',
      '2 Fresnel\n1 kW Fresnel\n35 mm lens\n4 Bank\n2 K\n18 Prime\n25 Prime\n7 Artisans',
      [
        ' 2 Fresnel',
        ...['1 kW Fresnel', '35 mm lens', '4 Bank', '2 K', '18 Prime', '25 Prime', '7 Artisans'].map(
          (name) => ` 1 ${name}`,
        ),
      ],
    ],
    ['numbers first', '2;Body\n1;Tripod', [' 2 Body', ' 1 Tripod']],
    ['numbers first, one of them no whole one', '3\tBody\n1,5\tCable', [' 3 Body', ' 2 Cable']],
    [
      'numbers first, of which one lacks, beside remarks',
      '2\tBody\twith grip\n\tTape\tblack',
      [' 2 Body (with grip)', ' 1 Tape (black)'],
    ],
    [
      'the lines of an offer without its headings',
      'KAMERA\n1;Body;900,00\n2;Akku;15,00\nLICHT\n4;Fläche;90,00\n;Summe netto;1290,00\nMwSt 19 %;;245,10',
      ['KAMERA 1 Body (900,00)', 'KAMERA 2 Akku (15,00)', 'LICHT 4 Fläche (90,00)'],
    ],
    [
      'no known heading but that of the quantities, below a title',
      'Material Kamera;;\nAnz.;Stoff;Ort\n2;Body;Lkw\n1;Klappe;Set',
      [' 2 Body', ' 1 Klappe'],
    ],
    [
      'sums that are counted like pieces, and gear that is called like one',
      '1;Body;900,00\n1;Total station;20,00\n2;Net;3,00\n1;Summe netto;1290\n1;MwSt 19 %;245,10\n1;Total;1535,10',
      [' 1 Body (900,00)', ' 1 Total station (20,00)', ' 2 Net (3,00)'],
    ],
    [
      'the same in an offer with headings, and regards below',
      'Pos;Menge;Artikel;Preis\n1;1;Body;900\n2;1 Satz;Filter;10\n3;1;Summe netto;910\n4;;MwSt 19 %;173\n;Zahlbar in 14 Tagen;;',
      [' 1 Body', ' 1 Filter'],
    ],
    [
      'numbers of lines, units and prices, but no headings',
      '1\t2\tStk\tBody\t3\t900,00\t5.400,00\n2\t4\tStk\tAkku\t3\t15,00\t180,00',
      [' 2 Body (3)', ' 4 Akku (3)'],
    ],
    [
      'numbers of lines before the names, but no headings',
      'KAMERA\n1\tBody\t2\t900,00\n2\tAkku\t4\t15,00\nLICHT\n3\tFläche\t1\t90,00',
      ['KAMERA 2 Body (900,00)', 'KAMERA 4 Akku (15,00)', 'LICHT 1 Fläche (90,00)'],
    ],
    [
      'the price of it all below the quantities',
      'Body;1\nAkku;2\nSumme netto;1.290,00',
      [' 1 Body', ' 2 Akku'],
    ],
    ['items without a number', 'Name;Menge\nAkku;\nStativ;2', [' 1 Akku', ' 2 Stativ']],
    ['all pieces summed up', 'Name;Qty\nBody;1\nStand;2\nSum;3', [' 1 Body', ' 2 Stand']],
    ['lines that are ticked off', 'x;Name;Abt.;Menge\nx;Body;Kamera;1\nx;Total;;1', ['Kamera 1 Body']],
    [
      'an item that is called like a sum',
      'Name,Qty,Notes\nNet 4x4,,12\n4x4,,Net\nStand,2,9\nNet total,,30',
      [' 1 Net 4x4 (12)', ' 1 4x4 (Net)', ' 2 Stand (9)'],
    ],
  ])('is understood with %s', (_, text, items) => {
    const { itemsByCategory, unassigned } = groupImportedRows(
      parseGearListCsv(text, (name) => name === '7 Artisans').rows,
    )
    const read = [...itemsByCategory, ['', unassigned] as const].flatMap(([category, list]) =>
      list.map(
        ({ quantity, name, details }) => `${category} ${quantity} ${name}${details && ` (${details})`}`,
      ),
    )
    expect(read).toEqual(items)
  })

  it('names the columns that nobody has read', () => {
    const text = 'Item,Qty,Serial Number,Empty\nAkku,1,K-1,'
    expect(parseGearListCsv(text).unread).toEqual(['Serial Number'])
  })

  it.each([
    ['3x', 'Gemietet', 3, 'rental'],
    ['x3', 'crew-owned', 3, 'crewmember'],
    ['-2', 'back', 1, 'owned_user'],
    ['1,500 pcs', 'Owned', 1500, 'owned_user'],
    ['2.5', 'Owned', 3, 'owned_user'],
    ['', '', 1, 'owned_user'],
    ['some', 'owned_contact', 1, 'owned_contact'],
  ])('makes "%s" and "%s" %d × %s', (quantity, status, count, type) => {
    const item = rowToGearItem({ name: ' Akku ', quantity, status })
    expect(item).toMatchObject({
      name: 'Akku',
      quantity: count,
      providerAssignments: [{ type, quantity: count }],
    })
    expect(item?.providerAssignments[0]?.color).toMatch(/^#[0-9a-f]{6}$/)
  })

  it('leaves the gear of an unknown house without a provider, and what was canceled canceled', () => {
    const [row] = parseGearListCsv(
      'Item,Qty,Provider,Status,Notes\nAkku,1,Nordlicht,Canceled,with charger',
    ).rows
    expect(row && rowToGearItem(row)).toMatchObject({ status: 'canceled', providerAssignments: [] })
    expect(rowToGearItem({ name: 'Akku', details: 'Storniert, 98 Wh' })).toMatchObject({
      status: 'canceled',
      details: '98 Wh',
    })
  })

  it('is grouped by category, and tells what it left out', () => {
    const row = (name: string, category = '') => ({ name, category })
    const result = groupImportedRows([
      row('a', 'Power'),
      row(' '),
      row('b'),
      row('c', 'Lenses'),
      row('d', 'Power '),
    ])
    expect([...result.itemsByCategory].map(([name, items]) => [name, items.length])).toEqual([
      ['Power', 2],
      ['Lenses', 1],
    ])
    expect([result.unassigned.length, result.skippedCount]).toEqual([1, 1])
  })
})

it.each([
  ['1x Alexa 35\n2x Zeiss set (18, 25,35)', ['1 Alexa 35', '2 Zeiss set (18, 25,35)']],
  ['1x Alexa 35\n2x Zeiss set 18, 25, 35 mm', ['1 Alexa 35', '2 Zeiss set 18, 25, 35 mm']],
  ['2x HMI 1,2 kW\n1x Dimmer, tall', ['2 HMI 1,2 kW', '1 Dimmer tall']],
  ['Alexa 35,1\nBattery,4', ['1 Alexa 35', '4 Battery']],
  ['Camera\n\tAlexa 35\t1\n\tBattery\t4', ['1 Alexa 35', '4 Battery']],
])('reads each line of a list without headings as one item: %j', (text, items) => {
  const { rows } = parseGearListCsv(text)
  expect(
    rows.map(({ quantity, name, details }) => [quantity, name, details].filter(Boolean).join(' ')),
  ).toEqual(items)
})
