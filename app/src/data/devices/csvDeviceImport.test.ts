/*
 * Checks how tables of devices are read from CSV text and written back. Most tests hand
 * importDevicesFromCsv a short inline table and a list of known devices, then compare the items,
 * the messages or the rows handed back. Two feed the failed table of one import into a second one,
 * as somebody who mends it would, and the last sends a device through exportDevicesToCsv and in
 * again. The locale is shared between tests, so whichever changes it has to put it back.
 */
import { expect, it } from 'vitest'
import { setLocale } from '@/i18n'
import { exportDevicesToCsv, importDevicesFromCsv } from './csvDeviceImport'

const attributesOf = (text: string) =>
  importDevicesFromCsv(text, []).items[0]?.attributes?.map(({ name, type, value }) => [name, type, value])

it('reads what the cells of attributes stand for', () => {
  // Two columns leave nothing: attr_e has an empty cell, and attr___proto__ without its prefix is
  // the key "__proto__". "12,5" is a list here, since a decimal comma is read only where
  // semicolons part the columns.
  expect(
    attributesOf('Name,attr_a,attr_b,attribute_c,attr_d,attr_e,attr___proto__\nX,Yes,1e3,"12,5",V-Mount,,x'),
  ).toEqual([
    ['a', 'boolean', true],
    ['b', 'number', 1000],
    ['c', 'array', ['12', '5']],
    ['d', 'string', 'V-Mount'],
  ])
})

it('reads what German spreadsheets write', () => {
  const text = 'name;category;attr_a;attr_b;attr_c\nX;Batteries;23,5;1.200;WAHR\nY;chargers;;;\nZ;Other;;;'
  // "23,5" shows that this file writes decimal commas, so the point in "1.200" groups digits and
  // gives 1200 instead of 1.2.
  expect(attributesOf(text)?.map(([, , value]) => value)).toEqual([23.5, 1200, true])
  expect(importDevicesFromCsv(text, []).items).toMatchObject([
    { category: 'batteries' },
    { category: 'accessories', subcategory: 'chargers' },
    { category: 'Other' },
  ])
})

it('finds the columns of a German table, and names those that it does not read', () => {
  const text = 'Name;Marke;Kategorie;Seriennummer;Leer\nM9;Nord;Monitore;N-1;'
  const { items, unread } = importDevicesFromCsv(text, [])
  expect(items).toMatchObject([{ name: 'M9', brand: 'Nord' }])
  // "Leer" is not reported, because none of its cells holds anything.
  expect(unread).toEqual(['Seriennummer'])
  // Whatever its letters, and where the model is all that tells devices apart
  expect(importDevicesFromCsv('HERSTELLER;MODELL\nNord;M9', []).items).toMatchObject([
    { name: 'M9', brand: 'Nord' },
  ])
})

it.each([
  ['Kamera', 'de', 'cameras'],
  ['Akku', 'de', 'batteries'],
  ['Battery', 'en', 'batteries'],
  ['Drehteller', 'de', 'Drehteller'],
] as const)('files a “%s” where others of its kind are', async (written, locale, category) => {
  await setLocale(locale)
  expect(importDevicesFromCsv(`Name;Kategorie\nX;${written}`, []).items).toMatchObject([{ category }])
  // Later tests compare messages in English.
  await setLocale('en')
})

it.each(['sep=;', 'Our devices, 2027\n'])('finds the headings below %j', (title) => {
  // The comma in the title must not decide the separator, so lines above the headings are dropped
  // before it is sought.
  const { items, errors } = importDevicesFromCsv(`${title}\nBezeichnung;Marke\nFX6;Nord`, [])
  expect([items.map(({ name, brand }) => [name, brand]), errors]).toEqual([[['FX6', 'Nord']], []])
})

it('leaves out known and repeated devices, and says which rows it could not read', () => {
  const text = 'name;brand\nnew;ACME\n;ACME\nOLD;\nNew;\n__proto__;'
  // Of five rows one is new. "OLD" is known as " Old" and "New" repeats "new": both count as
  // skipped without a message, so skipped is 4 beside two errors.
  const { items, ...rest } = importDevicesFromCsv(text, [{ name: ' Old' }])
  expect(items).toMatchObject([
    { name: 'new', brand: 'ACME', category: 'accessories', isCustom: true, isStock: false },
  ])
  expect(rest).toEqual({
    added: 1,
    skipped: 4,
    errors: ['Row 2: Missing device name', 'Row 5: "__proto__" cannot be a name'],
    failed:
      'name;brand;Problem\r\n;ACME;Row 2: Missing device name\r\n__proto__;;"Row 5: ""__proto__"" cannot be a name"',
  })
  // Mended and read again, they say nothing of a column that nobody knows.
  const mended = importDevicesFromCsv((rest.failed ?? '').replace('\r\n;', '\r\nM1;'), [])
  expect(mended).toMatchObject({ added: 1, errors: ['Row 2: "__proto__" cannot be a name'] })
  // "Problem" is a heading that is known, and it is replaced instead of added a second time.
  expect([mended.unread, mended.failed?.split('\r\n')[0]]).toEqual([undefined, 'name;brand;Problem'])
})

it('reads the figures of mended rows as those of the whole table', () => {
  const { failed = '' } = importDevicesFromCsv('name;attr_lumens;attr_weight\nA;900;2,5\n;1.200;3', [])
  // Row A, whose "2,5" settled the meaning of "1.200", is not handed back. The failed table
  // therefore has to hold 1200, or the second import would read 1.2.
  expect(attributesOf(failed.replace('\r\n;', '\r\nB;'))?.[0]).toEqual(['lumens', 'number', 1200])
})

it('tells the columns of a table apart whose notes are full of commas', () => {
  const { items } = importDevicesFromCsv('name;details\nM9;SDI, HDMI, USB, LAN', [])
  expect(items).toMatchObject([{ name: 'M9', details: 'SDI, HDMI, USB, LAN' }])
})

it('says that no column has names only where none has', () => {
  expect(importDevicesFromCsv('name,brand\n,ACME', []).hasNoNames).toBeUndefined()
  expect(importDevicesFromCsv('brand\nACME', []).hasNoNames).toBe(true)
})

it('brings devices back as they were exported, without the lists that no cell can hold', () => {
  const text =
    'name,brand,model,category,subcategory,details,attr_media,attr_weight_kg\n"-A, ""B""",,,cameras,,"=1\n2",SSD|CF,0.9'
  const { items } = importDevicesFromCsv(text, [])
  const [device] = items
  if (!device) throw new Error('Nothing was read')
  const ports = {
    id: 'p',
    name: 'ports',
    displayName: 'Ports',
    type: 'array' as const,
    value: [{ type: 'SDI' }],
  }
  const texts = ['007', '12 V, 2 A', 'yes', 'Ja', 'falsch', '"A"', '192.168.100.200'].map((value, index) => ({
    id: `attr-text${index}`,
    name: `text${index}`,
    displayName: `text${index}`,
    type: 'string' as const,
    value,
    category: 'General',
  }))
  device.attributes?.push(...texts)
  // The id and the date are made anew by each import. The attributes stay the same array, so the
  // texts pushed above are expected back, while ports is only in the copy below.
  const { id: _id, dateAdded: _date, ...same } = device
  for (const locale of ['en', 'de']) {
    const all = [{ ...device, attributes: [...(device.attributes ?? []), ports] }]
    const exported = exportDevicesToCsv(all, locale)
    expect(exported).not.toContain('ports')
    expect(exported).toContain('"\'=1\n2"')
    expect(exported).toContain('"""007"""') // else spreadsheets make a number of it
    expect(importDevicesFromCsv(exported, []).items).toMatchObject([same])
  }
})
