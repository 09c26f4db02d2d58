import type { Translate } from '@/i18n'
import { type Dictionary, fillPlaceholders } from '@/i18n/lookup'
import { ownValue } from '@/shared/utils/plain'

// English texts stand in the code.
const files = import.meta.glob<Dictionary>(['../../i18n/*/*.json', '!../../i18n/en/*.json'], {
  import: 'default',
})

const textIn = (dictionary: Dictionary, key: string): string | undefined => {
  const text = key.split('.').reduce<unknown>((node, part) => ownValue(node, part), dictionary)
  return typeof text === 'string' ? text : undefined
}

/** The texts of one language, loaded by namespace once a document has asked for one of them. */
export function createPaperTexts(locale: string) {
  const loaded: Dictionary = {}
  const wanted = new Set<string>()

  const t: Translate = (key, english = key, variables) => {
    const [namespace = ''] = key.split('.')
    if (!Object.hasOwn(loaded, namespace)) wanted.add(namespace)
    return fillPlaceholders(textIn(loaded, key) ?? english, variables)
  }

  /** Answers whether there were texts to load: what was made without them has to be made again. */
  const loadWanted = async (): Promise<boolean> => {
    const namespaces = [...wanted]
    wanted.clear()
    const found = await Promise.all(
      namespaces.map(async (namespace) => {
        const load = files[`../../i18n/${locale}/${namespace}.json`]
        loaded[namespace] = (await load?.()) ?? {}
        return !!load
      }),
    )
    return found.includes(true)
  }

  return { t, loadWanted }
}

/** Makes something that stands on a paper in its language, such as a line of an invoice. */
export async function inPaperLanguage<Result>(
  locale: string,
  make: (t: Translate) => Result,
): Promise<Result> {
  const { t, loadWanted } = createPaperTexts(locale)
  let made = make(t)
  while (await loadWanted()) made = make(t)
  return made
}
