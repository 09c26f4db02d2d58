/*
 * Feeds vCards and CSV tables to the importers and compares the contacts, errors and unread
 * headings that come out. Most inputs are short tables written in place, many run through it.each
 * so that several layouts must lead to one result. Later tests check how createKnownPeople
 * recognises somebody, and that cards from writeVCards survive being read again. One test switches
 * the locale, which the tests share, and sets it back to English for those that follow.
 */
import { expect, it } from 'vitest'
import { roleToDepartment } from '@/data/collab'
import { setLocale } from '@/i18n'
import { atOnce } from '@/shared/utils/inSlices'
import { writeVCards } from '../writeVCards'
import { createKnownPeople, parseCSVContacts, parseVCardContacts } from '.'

/**
 * atOnce runs the card parser through to its result, so the tests can take contacts and errors
 * without waiting.
 */
const readCards = (text: string) => atOnce(parseVCardContacts(text))
/**
 * The empty last element puts a line break after END:VCARD, so several cards can be joined with
 * nothing between them.
 */
const card = (...lines: string[]) => ['BEGIN:VCARD', ...lines, 'END:VCARD', ''].join('\r\n')

// Twelve entries go in as one text. A line that begins with a space continues the one before: "
// olly" completes "dolly", and the address behind the photo data belongs to the photo and must not
// turn up among the emails.
it('reads the cards of phones and address books, new and old', () => {
  const { contacts, errors } = readCards(
    [
      // a phone of today
      card(
        'VERSION:3.0',
        'N:Grünwald;Zoë;;;',
        'FN:Zoë Grünwald',
        'ORG:Deichlicht\\, Husum;Licht',
        'item1.EMAIL;type=INTERNET;type=pref:zoe@gruenwald.example',
        'item1.X-ABLabel:_$!<Work>!$_',
        'EMAIL:other@example.com',
        'TEL;type=WORK;type=FAX:+49 40 9',
        'TEL;type=WORK;type=VOICE:+49 40 2',
        'TEL;type=CELL;type=VOICE:+49 171 3920041',
        'ADR;type=WORK:;Hinterhaus;Deichstraße 4;Husum;;25813;Germany',
        'NOTE:Left-handed',
        'NOTE:Comes with\\n her own d',
        ' olly',
        'PHOTO;ENCODING=b;TYPE=JPEG:/9j/4AAQ',
        ' EMAIL:no@example.com',
      ),
      // an address book in the web
      card(
        'VERSION:4.0',
        'TEL;VALUE=uri;PREF=1;TYPE="voice,home":tel:+49-40-123;ext=5',
        'EMAIL;PREF=2:office@falk.example',
        'EMAIL;PREF=1:ida@falk.example',
        'ADR:Postfach 12;;;Husum;;25801;',
        'N:Falk;Ida',
        'TITLE:DIT',
      ),
      // an old phone
      card(
        'VERSION:2.1',
        'N;CHARSET=UTF-8;ENCODING=QUOTED-PRINTABLE:M=C3=BCller;J=C3=B6rg',
        'FN;CHARSET=ISO-8859-1;ENCODING=QUOTED-PRINTABLE:J=F6rg M=',
        '=FCller',
        'TEL;CELL:0171 1',
      ),
      card('FN;ENCODING=QUOTED-PRINTABLE:Uwe M=FCller', 'TEL:1'),
      card('FN;CHARSET=UTF-8;ENCODING=QUOTED-PRINTABLE:Jette Gr=FCn', 'TEL:1'), // says another one than it has
      card('N:;;;;', 'ORG:Kranich Film;', 'TEL:2'),
      card('N:;;;;', 'FN:Deichlicht', 'ORG:Deichlicht;', 'TEL:3'),
      card('N:;;;;'),
      card('N:;;;;', 'TEL:040 1', 'EMAIL:bo@berg.example'),
      card('N:;;;;', 'NICKNAME:Schorsch', 'TEL:4'),
      card('FN:Nameless Reach'),
      'begin:vcard\nFN:Half a card',
    ].join(''),
  )
  // toMatchObject ignores extra fields but compares the length of arrays, so exactly nine contacts
  // have to come out. Zoë's mobile number leads and her fax goes last, though the card has the fax
  // first. Ida's PREF=1 address comes before PREF=2. Jette's card claims UTF-8, but the single
  // byte FC is not valid there and still has to become "ü".
  expect(contacts).toMatchObject([
    {
      name: 'Zoë Grünwald',
      email: 'zoe@gruenwald.example',
      emails: ['zoe@gruenwald.example', 'other@example.com'],
      phone: '+49 171 3920041',
      phones: ['+49 171 3920041', '+49 40 2', '+49 40 9'],
      address: {
        street: 'Hinterhaus, Deichstraße',
        houseNumber: '4',
        zip: '25813',
        city: 'Husum',
        countryCode: 'DE',
      },
      company: 'Deichlicht, Husum, Licht',
      notes: 'Left-handed\nComes with\n her own dolly',
    },
    {
      name: 'Ida Falk',
      phone: '+49-40-123',
      role: 'DIT',
      emails: ['ida@falk.example', 'office@falk.example'],
      address: { street: 'Postfach', houseNumber: '12', city: 'Husum' },
    },
    { name: 'Jörg Müller', phone: '0171 1' },
    { name: 'Uwe Müller' },
    { name: 'Jette Grün' },
    { name: 'Kranich Film', type: 'company', company: '' },
    { name: 'Deichlicht', type: 'company', company: '' },
    { name: 'Schorsch', type: 'person' },
    { name: 'Nameless Reach' },
  ])
  // Messages follow the order of the cards. Three entries are dropped, while "Nameless Reach" is
  // both imported and mentioned, so a message does not always mean a lost contact.
  expect(errors).toEqual([
    'vCard without name found, skipped.',
    'vCard of bo@berg.example has no name, skipped.',
    'vCard "Nameless Reach" has no email or phone, imported with name only.',
    'Incomplete vCard entry found, skipped.',
  ])
})

it('makes nobody of a role that is still open', () => {
  // "N.N." and "TBC" count as no name at all. "Nna Obi" guards against a check that is too greedy
  // and takes names with similar letters for such a mark.
  const { contacts, errors } = parseCSVContacts('Role,Name\nGaffer,N.N.\nGrip,TBC\nDIT,Nna Obi')
  expect(contacts.map(({ name }) => name)).toEqual(['Nna Obi'])
  expect(errors).toEqual(['Row 2: Missing name, skipped.', 'Row 3: Missing name, skipped.'])
})

it('reads tables, and names the line of what it leaves out', () => {
  // The table has an empty first line, mixed line endings, headings in several spellings and a
  // cell in quotes that holds both a line break and the separator. "Bo" has fewer cells than the
  // headings, and the absent email becomes an empty string.
  const { contacts, errors } = parseCSVContacts(
    '\n"Full Name";E_Mail;Tel;Title;Notes\r\nIda Falk;ida@x.de;0171 1;DIT;"two\nlines; one cell"\r\n;no@x.de\r\nBo\r\n',
  )
  expect(contacts).toMatchObject([
    { name: 'Ida Falk', email: 'ida@x.de', phone: '0171 1', role: 'DIT', notes: 'two\nlines; one cell' },
    { name: 'Bo', email: '' },
  ])
  // Rows are counted as a spreadsheet shows them: the empty line is 1, the headings are 2, and Ida
  // is 3 although her note spans two lines of text. So the row without a name is 4.
  expect(errors).toEqual(['Row 4: Missing name, skipped.'])
  expect(parseCSVContacts('name,email').errors).toEqual(['File is empty or has no data rows.'])
  // An email column alone is not enough, since no contact can exist without a name. Only the list
  // of headings is compared, so the words around it may change.
  expect(parseCSVContacts('Spitzname,E-Mail\nIda,x').errors[0]).toContain('name, email, phone')
})

it('reads postal code and town from one column', () => {
  const { contacts, unread } = parseCSVContacts('Name;Straße;PLZ/Ort\nBo Berg;Weg 3;20457 Hamburg')
  expect(contacts[0]?.address).toMatchObject({
    street: 'Weg',
    houseNumber: '3',
    zip: '20457',
    city: 'Hamburg',
  })
  expect(unread).toEqual([])
})

// Every layout must give the same Kai 3 in 20095 Hamburg. Where work and home both occur, parts
// must not be mixed: in the sixth case the office has only the town Husum, so the complete home
// address is taken. In the last case the work address wins.
it.each([
  ['Straße und Hausnummer;PLZ;Ort', 'Kai 3;20095;Hamburg'],
  ['Strasse u. Hausnr.;PLZ Ort', 'Kai 3;20095 Hamburg'],
  ['Rechnungsanschrift', 'Kai 3 20095 Hamburg'],
  ['Mailing Street;Mailing Zip;Mailing City', 'Kai 3;20095;Hamburg'],
  ['Adresszeile 1;Adresszeile 2;PLZ;Ort', 'Kai 3;;20095;Hamburg'],
  // An office without a street, and a home
  ['Ort geschäftlich;Straße privat;Postleitzahl privat;Ort privat', 'Husum;Kai 3;20095;Hamburg'],
  ['Work Address;Work ZipCode;Work City;Home Address;Home City', 'Kai 3;20095;Hamburg;Weg 1;Husum'],
])('reads one whole address from the columns %s', (head, row) => {
  const { contacts, unread } = parseCSVContacts(`Name;${head}\nBo Berg;${row}`)
  const address = { street: 'Kai', houseNumber: '3', zip: '20095', city: 'Hamburg' }
  expect(contacts).toMatchObject([{ address }])
  // Columns of the address that was not chosen do not count as unread either, because their
  // headings were understood.
  expect(unread).toEqual([])
})

// Here the street is kept as one text with its addition, without a separate house number. The
// postal code 1067 has lost its zero in a spreadsheet and gets it back as 01067 for Germany, and
// "Staat" is read as the country, whereas "State" in the American heading means MA.
it.each([
  [
    'Address 1;Address 2;City, State, Zip',
    'Flat 2;14 Main Street;Boston, MA 02139',
    { street: 'Flat 2, 14 Main Street', zip: '02139', city: 'Boston', state: 'MA' },
  ],
  [
    'Straße;Adresszusatz;PLZ;Ort;Staat',
    'Kai 3;Hinterhaus;1067;Dresden;Deutschland',
    { street: 'Kai 3, Hinterhaus', zip: '01067', city: 'Dresden', countryCode: 'DE' },
  ],
])('keeps each part of an address in the columns %s', (head, row, address) => {
  const { contacts, unread } = parseCSVContacts(`Name;${head}\nBo Berg;${row}`)
  expect(contacts).toMatchObject([{ address }])
  expect(unread).toEqual([])
})

// Austrian codes have four digits, so 1010 must be told from a house number and must not be filled
// up to five. In the last case no code marks where the town begins: "Kai 3, Wien" stays together
// as the street, and only the country is taken off the end.
it.each([
  ['Adresse;Land', 'Kai 3, 1010 Wien;AT', { street: 'Kai', houseNumber: '3', zip: '1010', city: 'Wien' }],
  ['Straße;Nr.;PLZ Ort;Land', 'Kai;3;1010 Wien;A', { street: 'Kai', houseNumber: '3', city: 'Wien' }],
  ['Straße;Ort;Land', 'Kai 3;1010 Wien;AT', { street: 'Kai', houseNumber: '3', zip: '1010', city: 'Wien' }],
  ['Straße;PLZ/Ort;Land', 'Kai 3;Wien;Österreich', { street: 'Kai', houseNumber: '3', city: 'Wien' }],
  // More commas than semicolons
  ['Adresse', 'Kai 3, Wien, Österreich', { street: 'Kai 3, Wien', houseNumber: '' }],
])('loses nothing of an address in the columns %s', (head, row, address) => {
  const { contacts, unread } = parseCSVContacts(`Name;${head}\nBo Berg;${row}`)
  // The country is written as AT, A or Österreich in the tables and has to come out alike each
  // time, so it is added here instead of being repeated in the cases.
  expect(contacts).toMatchObject([{ address: { ...address, country: 'Austria', countryCode: 'AT' } }])
  expect(unread).toEqual([])
})

// "Name" means the surname once "Vorname" stands beside it, and the whole name otherwise. "Berg,
// Bo" in a single cell has to be turned round to give "Bo Berg".
it.each([
  ['First,Last,Cell,Position', 'Bo,Berg,0171 1,Gaffer'],
  ['Familienname;Vorname;Handy;Rolle', 'Berg;Bo;0171 1;Gaffer'],
  ['Name;Vorname;Handy;Rolle', 'Berg;Bo;0171 1;Gaffer'],
  ['Vor- und Nachname;Handy;Rolle', 'Bo Berg;0171 1;Gaffer'],
  ['CREW MEMBER,JOB,MOBILE #', 'Bo Berg,Gaffer,0171 1'],
  ['Funktion;Ansprechpartner;Mobilnr.', 'Gaffer;Bo Berg;0171 1'],
  ['Name;Position/Funktion;Tel./Mobil', '"Berg, Bo";Gaffer;0171 1'],
  ['Nom;Prénom;Fonction;Téléphone', 'Berg;Bo;Gaffer;0171 1'],
])('reads a list with the columns %s', (head, row) => {
  const { contacts, unread } = parseCSVContacts(`${head}\n${row}`)
  expect(contacts).toMatchObject([{ name: 'Bo Berg', phone: '0171 1', role: 'Gaffer' }])
  expect(unread).toEqual([])
})

it('reads all numbers and addresses of somebody, and none of whom to call in an emergency', () => {
  const { contacts, unread } = parseCSVContacts(
    'Name;Festnetz;Phone (mobile);E-Mail;Notfallkontakt Telefon;Hotel\n' +
      'Bo;040/123456;"0171/1234567 / 0172 1234567";b@x.de, b@y.de;0173 1234567;Adler',
  )
  // The mobile numbers come first although the landline column stands before them. A slash with
  // spaces around it parts two numbers, while the one in "0171/1234567" belongs to the number.
  expect(contacts).toMatchObject([
    { phones: ['0171/1234567', '0172 1234567', '040/123456'], emails: ['b@x.de', 'b@y.de'] },
  ])
  // The emergency number belongs to somebody else, so its column is reported as unread and its
  // number must not appear among Bo's phones.
  expect(unread).toEqual(['Notfallkontakt Telefon', 'Hotel'])
})

it.each(['USt-IdNr.', 'Umsatzsteuer-Identifikationsnummer', 'UID-Nr.', 'VAT ID', 'MWST-Nr.'])(
  'reads the number from "%s" that invoices within the EU need',
  (heading) => {
    const { contacts, unread } = parseCSVContacts(`Firma;E-Mail;${heading}\nKran Süd;a@x.at;ATU12345678`)
    expect(contacts).toMatchObject([{ name: 'Kran Süd', vatId: 'ATU12345678' }])
    expect(unread).toEqual([])
  },
)

// Spreadsheets turn phone numbers into plain numbers and drop a leading zero or plus. Which of the
// two was lost depends on the digits and not on the length: 69910123456 and 66812345678 both have
// eleven, yet the first needs a zero and the second a plus.
it('gives phone numbers back what a German spreadsheet has taken off them', async () => {
  const cells = [
    '1711234567',
    '15112345678',
    '69910123456',
    '401234567',
    '491711234567',
    '41791234567',
    '66812345678',
    '0171 1',
    '12345',
  ]
  // This is a function because the same cells are parsed twice, and the result depends on the
  // locale at the time of the call.
  const read = () =>
    parseCSVContacts(`Name;Tel\n${cells.map((cell) => `Ida;${cell}`).join('\n')}`).contacts.map(
      ({ phone }) => phone,
    )
  // Outside the German locale nothing is added, since a number without a leading zero may be
  // complete there.
  expect(read()).toEqual(cells)
  await setLocale('de')
  const whole = [
    '01711234567',
    '015112345678',
    '069910123456',
    '0401234567',
    '+491711234567',
    '+41791234567',
    '+66812345678',
    '0171 1',
    '12345',
  ]
  // "0171 1" still has its zero and "12345" is too short to judge, so both stay as they are.
  expect(read()).toEqual(whole)
  // The locale outlives this test, and later tables would otherwise have their numbers changed as
  // well.
  await setLocale('en')
  // Other programs keep the zero in this way.
  const [kept] = parseCSVContacts('Name,Tel\nIda,"=""01711234567"""').contacts
  // Once the doubled quotes are resolved, the cell reads ="01711234567", a formula that keeps the
  // digits as text. The equals sign and the quotes have to go, and the zero must stay.
  expect(kept?.phone).toBe('01711234567')
})

// Neither the "(0)" nor a slash without spaces may split a number. In the second case only the " /
// " in the middle does, which gives two numbers.
it.each([
  ['+49 (0)171/123 45 67', ['+49 (0)171/123 45 67']],
  ['+49 (0)171/1234567 / 040/123456', ['+49 (0)171/1234567', '040/123456']],
])('leaves the number %s whole', (cell, phones) => {
  expect(parseCSVContacts(`Name;Tel\nIda;${cell}`).contacts).toMatchObject([{ phones }])
})

it('finds numbers and addresses that share a column', () => {
  const rows = 'Ida;"Tel: 0171 1234567\nida@x.de"\nBo;bo@x.de 040/123456'
  const { contacts, unread } = parseCSVContacts(`Name;Kontakt\n${rows}`)
  // The cell is parted by kind, whether a line break or a space stands between. A label such as
  // "Tel:" stays with its number.
  expect(contacts).toMatchObject([
    { phones: ['Tel: 0171 1234567'], emails: ['ida@x.de'] },
    { phones: ['040/123456'], emails: ['bo@x.de'] },
  ])
  expect(unread).toEqual([])
})

it('tells companies from the people there, also where both have names', () => {
  const { contacts, unread } = parseCSVContacts('Name;Ansprechpartner\nKran Süd GmbH;Ida Falk\nPier;\n')
  // With a contact person beside it, the name column holds the company and the person becomes the
  // contact. "Pier" has nobody beside it, so the company itself is imported.
  expect(contacts).toMatchObject([
    { type: 'person', name: 'Ida Falk', company: 'Kran Süd GmbH' },
    { type: 'company', name: 'Pier' },
  ])
  expect(unread).toEqual([])
  // Without a column for contact persons, "GmbH" in the name is what marks a company. Its company
  // field stays empty, as the name already says it.
  expect(parseCSVContacts('Name;Tel\nKran Süd GmbH;1\nIda;2').contacts).toMatchObject([
    { type: 'company', company: '' },
    { type: 'person' },
  ])
  // Of actors it is their agent.
  expect(parseCSVContacts('Name;Ansprechpartner\nIda Falk;Bo Berg').contacts).toMatchObject([
    { name: 'Ida Falk' },
  ])
})

it.each(['Kunde', 'Kundenname', 'Auftraggeber', 'Client'])(
  'reads a list of customers whose names stand under "%s"',
  (title) => {
    // "Bühne Süd" has no legal form that would give it away, so here the heading has to tell that
    // these are customers and not people.
    const { contacts, unread } = parseCSVContacts(
      `${title};Ansprechpartner;Telefon\nBühne Süd;Ida Falk;1\nPier;;2`,
    )
    expect(contacts).toMatchObject([
      { type: 'person', name: 'Ida Falk', company: 'Bühne Süd' },
      { type: 'company', name: 'Pier' },
    ])
    expect(unread).toEqual([])
  },
)

// "Name;Ufer" holds one known heading and could pass for the head of the table. The next line has
// three and must win, or "Name" would be imported as a person.
it('finds the headings below a title that begins like one', () => {
  const { contacts } = parseCSVContacts('Name;Ufer\nName;Telefon;Funktion\nIda Falk;0171 1;Licht')
  expect(contacts).toMatchObject([{ name: 'Ida Falk', phones: ['0171 1'], role: 'Licht' }])
})

it('reads each of several lists below its own headings', () => {
  const lists = [
    'Name;Telefon\nNotruf;112',
    'KAMERA\nFunktion;Name;Telefon\nDoP;Ida;0171 1',
    'LICHT\nFunktion;Name;Telefon\nGaffer;Eve;',
    'VIDEO VILLAGE\nFunktion;Name;Telefon\nVTR;Bo;',
  ]
  // The second argument tells which lone words are departments. "VIDEO VILLAGE" is refused, so Bo
  // gets no department, and he must not inherit LICHT from the list above either. Each new line of
  // headings also replaces the column order, which changes after the first list.
  const { contacts, errors } = parseCSVContacts(lists.join('\n\n'), (word) => /^(kamera|licht)$/i.test(word))
  expect(contacts.map(({ name, department, role }) => [name, department, role])).toEqual([
    ['Notruf', '', ''],
    ['Ida', 'KAMERA', 'DoP'],
    ['Eve', 'LICHT', 'Gaffer'],
    ['Bo', '', 'VTR'],
  ])
  expect(errors).toEqual([])
})

it('takes departments whose cells are merged for those of all people beside them', () => {
  const rows = 'Abteilung;Name\nKamera;Ida\n;Bo\nLicht;Eve\n;Ada'
  const departments = (text: string) => parseCSVContacts(text).contacts.map(({ department }) => department)
  // A merged cell is exported with its value in the first row only, so Bo takes Kamera from Ida
  // and Ada takes Licht from Eve.
  expect(departments(rows)).toEqual(['Kamera', 'Kamera', 'Licht', 'Licht'])
  // In an address book nothing is said of Bo.
  expect(departments('Name;Abteilung\nIda;Kamera\nBo;')).toEqual(['Kamera', ''])
})

it.each(['Abt.', 'Departement'])('takes the department from a column called “%s”', (heading) => {
  const { contacts, unread } = parseCSVContacts(`Name;${heading}\nIda;Kamera`)
  expect([contacts[0]?.department, unread]).toEqual(['Kamera', []])
})

it('reads a crew list below its title, with addresses, and names what it leaves out', () => {
  // The quotes in the title stand inside a cell and must not open a quoted one, which would
  // swallow the lines below. The title and the empty line come before the real headings.
  const { contacts, errors, unread } = parseCSVContacts(
    'Stabliste "Ufer";;;;;;;;\n\nNachname;Vorname;Telefonnummer;Handynummer;Gewerk;Straße;PLZ;Ort;Kürzel\nFalk;Ida;040 2;0171 1;Licht;Kai 3;20095;Hamburg;IF\nBerg;Bo;;;;;;;',
  )
  expect(contacts).toMatchObject([
    {
      name: 'Ida Falk',
      phones: ['0171 1', '040 2'],
      department: 'Licht',
      address: { street: 'Kai', houseNumber: '3', zip: '20095', city: 'Hamburg' },
    },
    { name: 'Bo Berg', phone: '' },
  ])
  // A row whose address cells are all empty gets no address at all, not one made of empty strings.
  expect(contacts[1]?.address).toBeUndefined()
  expect([errors, unread]).toEqual([[], ['Kürzel']])
  const [one] = parseCSVContacts('name,address\nIda,"Kai 3, 20095 Hamburg"').contacts
  expect(one?.address).toMatchObject({ street: 'Kai', houseNumber: '3', zip: '20095', city: 'Hamburg' })
})

// "KAMERA", "Bo" and "Ada Koch" all stand alone in their rows. roleToDepartment settles which of
// them is a department, and the others remain people. In the last row the name is missing, so the
// company moves into its place.
it('takes lines such as "KAMERA" for the department of the people below, and an office for a company', () => {
  const { contacts, errors, unread } = parseCSVContacts(
    'Name;Tel. (mobil);Mail;Firma\nLicht & Bühne;;;\nIda Falk;0171 1;ida@x.de;\nBo;;;\nKAMERA;;;\nAda Koch;;;\n;040 2;;Kranverleih Süd',
    roleToDepartment,
  )
  expect(contacts).toMatchObject([
    { name: 'Ida Falk', department: 'Licht & Bühne', phone: '0171 1', email: 'ida@x.de' },
    { name: 'Bo', department: 'Licht & Bühne' },
    { name: 'Ada Koch', department: 'KAMERA' },
    { name: 'Kranverleih Süd', type: 'company', company: '', phone: '040 2' },
  ])
  expect([errors, unread]).toEqual([[], []])
})

// Such exports spread one phone over two columns, the kind and the value. The kind has to be
// applied to its neighbour, so that "Mobile" puts 0171 1 before 040 2, and it must not be reported
// as unread.
it.each([
  [
    'First Name,Last Name,E-mail 1 - Value,Phone 1 - Label,Phone 1 - Value,Phone 2 - Label,Phone 2 - Value,Organization Name,Organization Title,Address 1 - City,Address 1 - Country',
    'Ida,Falk,ida@x.de,Work,040 2,Mobile,0171 1,Kranich,Gaffer,Husum,DE',
  ],
  [
    'Name,Given Name,Family Name,E-mail 1 - Value,Phone 1 - Type,Phone 1 - Value,Phone 2 - Type,Phone 2 - Value,Address 1 - City,Address 1 - Country',
    'Ida Falk,Ida,Falk,ida@x.de,Work,040 2,Mobile,0171 1,Husum,DE',
  ],
  [
    '"Vorname","Nachname","Firma","Position","Ort geschäftlich","Land/Region geschäftlich","Telefon geschäftlich","Mobiltelefon","E-Mail 2: Adresse"',
    '"Ida","Falk","Kranich","Gaffer","Husum","Deutschland","040 2","0171 1","ida@x.de"',
  ],
])('reads all of an address book: %s', (head, row) => {
  const { contacts, unread } = parseCSVContacts(`${head}\n${row}`)
  const address = { city: 'Husum', countryCode: 'DE' }
  expect(contacts).toMatchObject([{ email: 'ida@x.de', phones: ['0171 1', '040 2'], address }])
  expect(unread).toEqual([])
})

// In the first export ":::" parts several values in one cell. In the second, "Title" holds "Dr."
// and "Job Title" the role, so the role must be Gaffer and the name stays without the title. The
// empty display name in the last one must not replace first and last name.
it.each([
  [
    'First Name,Last Name,Organization Name,Organization Title,E-mail 1 - Label,E-mail 1 - Value,Phone 1 - Value',
    'Ida,Falk,Kranich,Gaffer,* Work,ida@x.de ::: i@y.de,0171 1 ::: 040 2',
  ],
  [
    'Title,First Name,Last Name,Company,Job Title,Business Phone,Mobile Phone,E-mail Address',
    'Dr.,Ida,Falk,Kranich,Gaffer,040 2,0171 1,ida@x.de',
  ],
  [
    'Vorname;Nachname;Firma;Position;Telefon geschäftlich;Mobiltelefon;E-Mail-Adresse',
    'Ida;Falk;Kranich;Gaffer;040 2;0171 1;ida@x.de',
  ],
  [
    'Vorname,Nachname,Anzeigename,Primäre E-Mail-Adresse,Tel. dienstlich,Mobil-Tel.-Nr.,Stellenbezeichnung,Organisation',
    'Ida,Falk,,ida@x.de,040 2,0171 1,Gaffer,Kranich',
  ],
])('reads the address books of web mail and mail programs: %s', (head, row) => {
  expect(parseCSVContacts(`${head}\n${row}`).contacts).toMatchObject([
    { name: 'Ida Falk', email: 'ida@x.de', phone: '0171 1', role: 'Gaffer', company: 'Kranich' },
  ])
})

it('knows people again, but not their colleagues and namesakes', () => {
  const office = { email: 'office@kranich.de' }
  const known = createKnownPeople([
    { name: 'Anna Berg', ...office, phone: '0171 3920041' },
    { name: 'Bo', phone: '1' },
    { name: 'Eva Lind', email: 'eva@lind.de' },
  ])
  // The number matches in spite of its two forms, and the order of the words in the name does not
  // matter. Anna Kohl shares only the office address, and her name does not fit.
  expect(known.has({ name: 'Berg Anna', phone: '+49 171 3920041' })).toBe(true)
  expect(known.has({ name: 'Anna Kohl', ...office })).toBe(false)
  // Both Evas have an address and these differ, so they count as two people. Without any address
  // or number, in the next check, the name alone is enough.
  expect(known.has({ name: 'Eva Lind', email: 'eva@other.de' })).toBe(false)
  expect(known.has({ name: 'eva lind' })).toBe(true)
})

// Both sides have a phone, so the name alone would not do: the numbers must come down to one key
// and the names must fit as well. The last name is decomposed into letters and separate accents,
// as some systems store it.
it.each([
  ['Müller, Jörg', '0171 3920041'],
  ['Joerg Mueller', '0049 171/392 00 41'],
  ['JORG MULLER', '(+49) 0171 3920041'],
  ['Dr. J. Müller'.normalize('NFD'), '+49 (0)171 3920041'],
])('knows Jörg Müller again as %s with %s', (name, phone) => {
  expect(createKnownPeople([{ name: 'Jörg Müller', phone: '+49 171 3920041' }]).has({ name, phone })).toBe(
    true,
  )
})

// Each pair is one number in national and international form. Austria's 01 loses its zero behind
// +43, while a Danish number has none to lose.
it.each([
  ['040 / 12345-0', '+49 40 12345-0'],
  ['01 5123456', '+43 1 5123456'],
  ['12 34 56 78', '+45 12345678'],
])('takes %s and %s for one number', (phone, abroad) => {
  const known = createKnownPeople([{ name: 'Kim', phone }])
  expect(known.has({ name: 'Kim', phone: abroad })).toBe(true)
  // Changing the last digit must make it somebody else, although the name is the same. This keeps
  // the comparison from becoming so loose that it ignores the end of a number.
  expect(known.has({ name: 'Kim', phone: `${abroad.slice(0, -1)}9` })).toBe(false)
})

it('writes names as people say them, and parts what one cell holds', () => {
  const office = card('FN:Müller\\, Jörg'.normalize('NFD'), 'N:Müller;Jörg;;;'.normalize('NFD'), 'TEL:1')
  expect(readCards(office).contacts).toMatchObject([{ name: 'Jörg Müller' }])
  const rows = [
    'Falk, Ida;040 / 123456, 0171 3920041;a@x.de, b@x.de',
    'Ida Berg, BVK;040 123456, 12;',
    'Koch, Ada;4,91713E+11;',
  ]
  // A comma does not always mean surname first: "Ida Berg, BVK" stays as written even below
  // "Nachname, Vorname". Nor does it always part two numbers, since "12" is too short to be one.
  const { contacts, errors } = parseCSVContacts(['Nachname, Vorname;Telefon;Mail', ...rows].join('\n'))
  expect(contacts).toMatchObject([
    { name: 'Ida Falk', phones: ['040 / 123456', '0171 3920041'], emails: ['a@x.de', 'b@x.de'] },
    { name: 'Ida Berg, BVK', phones: ['040 123456, 12'] },
    { name: 'Ada Koch', phones: [] },
  ])
  // 4,91713E+11 has lost its last digits for good, so no phone is imported, and the message quotes
  // the cell so that it can be found.
  expect(errors).toEqual([expect.stringContaining('4,91713E+11')])
  const [reversed] = parseCSVContacts('Name, Vorname;Telefon\nFalk, Ida;0171 1').contacts
  expect(reversed).toMatchObject({ name: 'Ida Falk', phone: '0171 1' })
  const { contacts: companies } = parseCSVContacts('Lieferanten\nFirma;Telefon\nKran Süd;040 123456')
  expect(companies).toMatchObject([{ name: 'Kran Süd', type: 'company' }])
})

it('writes cards that phones read, and that come in again as they were', () => {
  const reach = { phones: ['+49 171 1', '040 2'], emails: ['ida@x.de'] }
  const address = { street: 'Kai', houseNumber: '3', zip: '25813', city: 'Husum', countryCode: 'DE' }
  const work = { name: 'Ida Maria Falk', company: 'Kranich Film; Husum' }
  const ida = { id: 'i', ...work, ...reach, ...address, defaultRole: 'DIT', notes: 'pays late' }
  // The name has 74 characters but 76 bytes, as "ü" and "ä" take two each, so with its property
  // name in front it has to be folded.
  const name = 'Kranverleih Süd mit einem Namen, der länger ist als eine Zeile einer Karte'
  const file = writeVCards([ida, { id: 'o', type: 'company', name }], 'en')
  expect(file).toContain('\r\nN:Falk;Ida Maria;;;\r\n')
  // Notes may hold remarks that are not meant for others, so they must not leave in a shared card.
  expect(file).not.toContain('pays late')
  // The vCard format counts the limit of 75 in bytes and not in characters, hence
  // Buffer.byteLength instead of length.
  expect(Math.max(...file.split('\r\n').map((line) => Buffer.byteLength(line)))).toBeLessThanOrEqual(75)
  // The semicolon in "Kranich Film; Husum" would separate two parts of ORG if it were not escaped,
  // and the company would come back changed. The flat address fields return as one address object,
  // and defaultRole returns as role.
  expect(readCards(file).contacts).toMatchObject([
    { type: 'person', ...work, ...reach, role: 'DIT', address },
    { type: 'company', name, company: '' },
  ])
})
