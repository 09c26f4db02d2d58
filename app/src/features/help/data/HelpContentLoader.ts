/*
 * Reads help topics one at a time or a whole language at once. Both ways use the same table of
 * readers, picked by language, and the same handling of failures, which are reported and turned
 * into null. Only a language that was read without a gap is kept, and reading a single topic looks
 * there first.
 */
import { reportError } from '@/shared/services/logger'
import type { HelpTopic } from './helpTopic'

export type HelpContent = ReadonlyMap<string, HelpTopic>
/**
 * From the id of a topic to the function that reads it. Nothing is read until that function is
 * called.
 */
type TopicReaders = ReadonlyMap<string, () => Promise<HelpTopic>>

/** Takes what `import.meta.glob` found in the folder of one language. */
export const buildTopicLoaderMap = (
  files: Record<string, () => Promise<HelpTopic>>,
  folder: string,
): TopicReaders =>
  new Map(Object.entries(files).map(([path, read]) => [path.replace(folder, '').replace('.json', ''), read]))

/** Reads the topics of a language when they are first needed. Languages without topics get the English ones. */
export function createHelpContentLoader(topicsOf: { en: TopicReaders; de: TopicReaders }) {
  // Keyed by the language asked for, not by the one that is read. 'en' and 'fr' each get an entry
  // of their own, though both hold the English topics.
  const complete = new Map<string, HelpContent>()
  // German is the one language matched by name, and exactly: 'de-AT' would get the English topics.
  const readersOf = (lang: string) => (lang === 'de' ? topicsOf.de : topicsOf.en)

  // Never rejects because of a failed reader. That lets the other topics of a language load when
  // one fails, as Promise.all would otherwise reject as a whole.
  async function read(id: string, reader: () => Promise<HelpTopic>): Promise<HelpTopic | null> {
    try {
      return await reader()
    } catch (error) {
      reportError({ message: `Failed to load help topic: ${id}`, error, source: 'HelpContentLoader' })
      return null
    }
  }

  async function loadHelpContent(lang = 'en'): Promise<HelpContent> {
    const known = complete.get(lang)
    if (known) return known
    const readers = readersOf(lang)
    const content = new Map<string, HelpTopic>()
    // The results stand in the order of the readers, whichever finishes first, so the index below
    // pairs each topic with its id.
    const topics = await Promise.all([...readers].map(([id, reader]) => read(id, reader)))
    for (const [index, id] of [...readers.keys()].entries()) {
      const topic = topics[index]
      if (topic) content.set(id, topic)
    }
    // What is missing is tried again the next time.
    if (content.size === readers.size) complete.set(lang, content)
    // May lack topics that failed, so callers can't count on each id being there.
    return content
  }

  async function getHelpTopic(id: string, lang = 'en'): Promise<HelpTopic | null> {
    // Finds something only after the whole language was read; a topic read alone isn't stored
    // here.
    const known = complete.get(lang)?.get(id)
    const reader = readersOf(lang).get(id)
    // An id without a reader gives null at once, with no attempt to read and no report.
    if (known || !reader) return known ?? null
    // If the single read fails, the whole language is loaded, which tries this topic a second
    // time. When that fails too the result is null, and the failure has been reported twice.
    return (await read(id, reader)) ?? (await loadHelpContent(lang)).get(id) ?? null
  }
  return { loadHelpContent, getHelpTopic }
}

/**
 * The one loader that the app shares, and with it one store of complete languages. The folder has
 * to repeat the start of the pattern, because it is cut from the path to get the id:
 * './help-content/en/abc.json' becomes 'abc'.
 */
export const { loadHelpContent, getHelpTopic } = createHelpContentLoader({
  en: buildTopicLoaderMap(
    import.meta.glob<HelpTopic>('./help-content/en/*.json', { import: 'default' }),
    './help-content/en/',
  ),
  de: buildTopicLoaderMap(
    import.meta.glob<HelpTopic>('./help-content/de/*.json', { import: 'default' }),
    './help-content/de/',
  ),
})
