import type { Walkthrough } from './walkthrough'

type Readers = Record<string, () => Promise<Walkthrough>>

const readers: Record<'en' | 'de', Readers> = {
  en: import.meta.glob<Walkthrough>('../walkthroughs/*.json', { import: 'default' }),
  de: import.meta.glob<Walkthrough>('../walkthroughs/de/*.json', { import: 'default' }),
}

/** Null where there is no such tour, as after an update that renamed it. */
export async function loadWalkthrough(id: string, lang: 'en' | 'de'): Promise<Walkthrough | null> {
  const path = lang === 'de' ? `../walkthroughs/de/${id}.json` : `../walkthroughs/${id}.json`
  return Object.hasOwn(readers[lang], path) ? ((await readers[lang][path]?.()) ?? null) : null
}
