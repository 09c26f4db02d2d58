/*
 * Supplies contacts in two sizes: a small address book with details worth showing, and one of any
 * length for measuring. Both pass through `person`, which fills the single and the list form of
 * role, phone and email from the same value.
 */
import type { Contact } from '../src/data/records/contacts'

/** Invented people, for browser tests, pictures and benchmarks. */
const people: [name: string, role: string, phone: string, city: string, more?: Partial<Contact>][] = [
  ['Levin Osterkamp', 'Director of photography', '0171 39200 31', 'Hamburg', { isFavorite: true }],
  ['Rieke Kolbe', 'Camera operator', '0171 39200 34', 'Kiel'],
  ['Nuri Aydin', '1st AC', '0171 39200 35', 'Hamburg', { isFavorite: true }],
  ['Jannis Lorke', '2nd AC', '0171 39200 33', 'Bremen'],
  ['Ivo Sander', 'DIT', '0171 39200 36', 'Berlin'],
  [
    'Bosse Hinrichsen',
    'Gaffer',
    '0171 39200 41',
    'Husum',
    {
      isFavorite: true,
      company: 'Deichlicht',
      rate: { amount: 520, currency: 'EUR', period: 'day' },
      dietary: { diets: ['vegetarian'], allergies: ['treeNuts'] },
      certifications: ['Electrical safety', 'Aerial platform'],
    },
  ],
  ['Thea Brodersen', 'Best boy', '0171 39200 42', 'Hamburg'],
  ['Malik Yildiz', 'Electrician', '0171 39200 43', 'Kiel'],
  ['Pola Grieger', 'Key grip', '0171 39200 51', 'Hamburg'],
  ['Enno Rickmers', 'Sound mixer', '0171 39200 61', 'Bremen'],
  ['Katja Wiechers', 'Production manager', '0171 39200 11', 'Hamburg'],
  ['Tilda Arens', '1st AD', '0171 39200 14', 'Lübeck'],
]

/**
 * `more` comes last and can replace any field. Replacing `phone` alone would leave the old number
 * in `phones`.
 */
const person = (
  id: string,
  name: string,
  role: string,
  phone: string,
  more: Partial<Contact> = {},
): Contact => {
  // Derived from the name, so equal names would give equal addresses: 'Levin Bergstein 0' becomes
  // `levin.bergstein.0` before the at sign.
  const email = `${name.toLowerCase().replaceAll(' ', '.')}@kelvora.example`
  return {
    id,
    name,
    type: 'person',
    role,
    roles: [role],
    phone,
    phones: [phone],
    email,
    emails: [email],
    ...more,
  }
}

/** An address book with people and companies. */
export const samplePeople = (): Contact[] => [
  ...people.map(([name, role, phone, city, more], index) =>
    person(`contact-${index}`, name, role, phone, { city, ...more }),
  ),
  { id: 'contact-deichlicht', name: 'Deichlicht', type: 'company', city: 'Husum', phone: '04841 39200' },
]

const families = ['Berg', 'Kohl', 'Lind', 'Stein', 'Wolf', 'Adler', 'Brandt', 'Claasen', 'Harms', 'Petersen']

/** An address book of that size; everybody has a name, an address and a number of their own. */
export const manyPeople = (count: number): Contact[] =>
  Array.from({ length: count }, (_, index) => {
    // Skips the phone, which would repeat every twelve entries, and leaves out the extras such as
    // company or rate.
    const [name = '', role = '', , city] = people[index % people.length] ?? []
    // The first half repeats after 10 entries and the second after 9, so a family name returns
    // after 90. Index 0 gives 'Berg' and 'stein', index 2 'Lind' and 'harms'. The index in the
    // full name keeps people apart beyond that.
    const family = `${families[index % families.length]}${families[(index * 7 + 3) % 9]?.toLowerCase()}`
    return person(
      `person-${index}`,
      `${name.split(' ')[0]} ${family} ${index}`,
      role,
      `0171 ${1_000_000 + index * 37}`,
      { city, isFavorite: index % 40 === 0 },
    )
  })
