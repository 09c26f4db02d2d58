import { reportWarn } from '@/shared/services/logger'

/** German texts by their dotted keys, as far as they are loaded. */
const texts = new Map<string, string>()

export const findGerman = (key: string): string | undefined => texts.get(key)

/**
 * The build parts the German texts like the code: one file for the start, one for whatever loads later, such as a
 * page or a dialog. It puts the file's name in place of this one, and `withTexts` around each `import()`.
 */
const parts = new Set(['texts-of:start'])
const loading = new Map<string, Promise<void>>()

async function fetchPart(part: string): Promise<Record<string, string>> {
  if (!import.meta.env.PROD) return (await import('./german')).default
  const response = await fetch(`${import.meta.env.BASE_URL}assets/de-${part}.json`)
  if (!response.ok) throw new Error(`The server answered ${response.status}`)
  return response.json()
}

async function readPart(part: string): Promise<void> {
  try {
    for (const [key, text] of Object.entries(await fetchPart(part))) texts.set(key, text)
  } catch (error) {
    loading.delete(part) // The next one who needs it tries again.
    throw error
  }
}

function loadPart(part: string): Promise<void> {
  const request = loading.get(part) ?? readPart(part)
  loading.set(part, request)
  return request
}

let isWanted = false

/** Loads the texts of all that is in use, and from now on those of what follows. */
export async function loadGerman(): Promise<void> {
  isWanted = true
  await Promise.all([...parts].map(loadPart))
}

export const stopGerman = () => {
  isWanted = false
}

/**
 * Hands the code over once its German texts are there, so that no screen shows up in English first.
 * @public called by what the build inserts
 */
export async function withTexts<Module>(code: Promise<Module>, part: string): Promise<Module> {
  if (part) parts.add(part)
  const ready =
    part &&
    isWanted &&
    loadPart(part).catch((error) =>
      // English is better than no page.
      reportWarn({ message: 'German texts could not be loaded', error, source: 'i18n.withTexts' }),
    )
  const module = await code
  await ready
  return module
}
