import { isRecord } from './plain'

/** Each with its English name and other words that people type for it, in the order in which papers name them. */
type Presets = Readonly<Record<string, readonly string[]>>

export const dietPresets: Presets = {
  vegetarian: ['Vegetarian', 'vegetarisch', 'veggie'],
  vegan: ['Vegan'],
  pescatarian: ['Pescatarian', 'pescetarian', 'pescetarisch', 'pescatarisch'],
  halal: ['Halal'],
  kosher: ['Kosher', 'koscher'],
  noPork: ['No pork', 'kein Schwein', 'kein Schweinefleisch'],
  noBeef: ['No beef', 'kein Rind', 'kein Rindfleisch'],
  lactoseFree: ['Lactose-free', 'laktosefrei'],
  glutenFree: ['Gluten-free', 'glutenfrei'],
}

export const allergyPresets: Presets = {
  treeNuts: ['Tree nuts', 'nuts', 'Nüsse'],
  peanuts: ['Peanuts', 'peanut', 'Erdnüsse', 'Erdnuss'],
  gluten: ['Gluten'],
  lactose: ['Lactose', 'Laktose'],
  shellfish: ['Shellfish', 'Krebstiere', 'Meeresfrüchte'],
  fish: ['Fish', 'Fisch'],
  egg: ['Egg', 'eggs', 'Ei', 'Eier'],
  soy: ['Soy', 'soya', 'Soja'],
  sesame: ['Sesame', 'Sesam'],
  celery: ['Celery', 'Sellerie'],
  mustard: ['Mustard', 'Senf'],
}

const plain = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]/gu, '')

const keysByWord = new Map(
  [dietPresets, allergyPresets].map((presets) => [
    presets,
    new Map(
      Object.entries(presets).flatMap(([key, words]) => [key, ...words].map((word) => [plain(word), key])),
    ),
  ]),
)

const isPreset = (presets: Presets, key: string) => Object.hasOwn(presets, key)

/** Words that mean a preset become its key, so that counts never split between both. */
function readKeys(stored: unknown, presets: Presets): string[] {
  const words = Array.isArray(stored) ? stored.filter((word) => typeof word === 'string' && word.trim()) : []
  return [...new Set(words.map((word: string) => keysByWord.get(presets)?.get(plain(word)) ?? word.trim()))]
}

/** The profile in its stored form; null for whoever has told nothing. */
export function normalizeDietaryProfile(
  stored: unknown,
): { diets: string[]; allergies: string[]; notes: string } | null {
  if (!isRecord(stored)) return null
  const diets = readKeys(stored.diets, dietPresets)
  const allergies = readKeys(stored.allergies, allergyPresets)
  const notes = typeof stored.notes === 'string' ? stored.notes.trim() : ''
  return diets.length || allergies.length || notes ? { diets, allergies, notes } : null
}

/** What two places tell of one person: an allergy counts wherever it was noted. */
export function joinDietaryProfiles(
  one: unknown,
  other: unknown,
): ReturnType<typeof normalizeDietaryProfile> {
  const [a, b] = [one, other].map(normalizeDietaryProfile)
  if (!a || !b) return a ?? b ?? null
  return {
    diets: [...new Set([...a.diets, ...b.diets])],
    allergies: [...new Set([...a.allergies, ...b.allergies])],
    notes: [...new Set([a.notes, b.notes])].filter(Boolean).join('; '),
  }
}

/** What holds for somebody: their own answer as a whole, else that of their contact. */
export const effectiveDietary = (own: unknown, ofContact: unknown) =>
  normalizeDietaryProfile(own) ?? normalizeDietaryProfile(ofContact)

export interface DietCount {
  key: string
  count: number
  isPreset: boolean
}

export interface DietarySummary {
  /** How many people have each diet. Names are left out: nobody's diet concerns the others. */
  diets: DietCount[]
  /** Allergies with the names of those who have them, for whoever cooks. */
  allergies: (DietCount & { names: string[] })[]
  notes: { name: string; note: string }[]
  totalWithProfile: number
}

/** Sums up what a group of people eats. */
export function aggregateDietaryProfiles(
  people: readonly { name?: unknown; dietary?: unknown }[] | null | undefined,
): DietarySummary {
  const diets = new Map<string, DietCount>()
  const allergies = new Map<string, DietCount & { names: string[] }>()
  const notes: DietarySummary['notes'] = []
  let totalWithProfile = 0
  for (const person of Array.isArray(people) ? people : []) {
    const profile = normalizeDietaryProfile(person?.dietary)
    if (!profile) continue
    totalWithProfile++
    const name = typeof person.name === 'string' ? person.name.trim() : ''
    for (const key of profile.diets) {
      const diet = diets.get(key) ?? { key, count: 0, isPreset: isPreset(dietPresets, key) }
      diets.set(key, { ...diet, count: diet.count + 1 })
    }
    for (const key of profile.allergies) {
      const allergy = allergies.get(key) ?? {
        key,
        count: 0,
        isPreset: isPreset(allergyPresets, key),
        names: [],
      }
      const names = name ? [...allergy.names, name] : allergy.names
      allergies.set(key, { ...allergy, count: allergy.count + 1, names })
    }
    if (profile.notes) notes.push({ name, note: profile.notes })
  }
  return {
    diets: inOrder([...diets.values()], dietPresets),
    allergies: inOrder([...allergies.values()], allergyPresets),
    notes,
    totalWithProfile,
  }
}

/** Presets as they are listed, then what people typed. */
function inOrder<T extends DietCount>(entries: T[], presets: Presets): T[] {
  const keys = Object.keys(presets)
  return entries.sort((a, b) =>
    a.isPreset && b.isPreset
      ? keys.indexOf(a.key) - keys.indexOf(b.key)
      : Number(b.isPreset) - Number(a.isPreset) || a.key.localeCompare(b.key),
  )
}
