/*
 * Holds the help texts of both languages against the app's dictionaries, the tabs of a project and
 * `topicMeta`. The texts quote labels and link to topics by plain strings that no type checks, so
 * a renamed label or topic shows up here. The first two tests collect their findings as 'id: text'
 * and compare with an empty list, so that one run names them all.
 */
import { expect, test } from 'vitest'
import german from '@/i18n/german'
import { type Dictionary, textsByKey } from '@/i18n/lookup'
import type { ProjectTab } from '@/shared/contexts/registries'
import { titleOf } from './helpPages'
import type { HelpTopic } from './helpTopic'
import { topicMeta } from './topicMeta'

const byFile = (files: Record<string, HelpTopic>) =>
  new Map(Object.entries(files).map(([path, topic]) => [path.replace(/.*\/|\.json$/g, ''), topic]))
const topics = {
  en: byFile(import.meta.glob<HelpTopic>('./help-content/en/*.json', { eager: true, import: 'default' })),
  de: byFile(import.meta.glob<HelpTopic>('./help-content/de/*.json', { eager: true, import: 'default' })),
}
const dictionaries = {
  en: textsByKey(import.meta.glob<Dictionary>('/src/i18n/en/*.json', { eager: true, import: 'default' })),
  de: german,
}

const textsIn = (value: unknown): string[] => {
  if (typeof value === 'string') return [value]
  if (value && typeof value === 'object') return Object.values(value).flatMap(textsIn)
  return []
}

test.each(['en', 'de'] as const)('names only what stands on the screen, in %s', (lang) => {
  const onScreen = new Set(Object.values(dictionaries[lang]))
  // A text may also quote the title of another topic.
  for (const { title } of topics[lang].values()) onScreen.add(title)
  // These three hold what people type, so quotes in them name nothing on the screen.
  const unknown = [...topics[lang]].flatMap(([id, { keywords, questions, words, ...topic }]) =>
    textsIn(topic).flatMap((text) => {
      // "Open 'A → B' now" gives three pieces, and the one at the odd place stood in quotes. An
      // even number means an open quote; a straight apostrophe as in "don't" has the same effect,
      // so these texts can't use a single one.
      const pieces = text.split("'")
      if (pieces.length % 2 === 0) return `${id}: a quote that nobody closes in “${text}”`
      const named = pieces.filter((_piece, index) => index % 2).flatMap((path) => path.split(' → '))
      return named.filter((name) => !onScreen.has(name)).map((name) => `${id}: ${name}`)
    }),
  )
  expect(unknown).toEqual([])
})

/** Those that a project shows by itself only once something is in them. */
const laterTabs = Object.values(
  import.meta.glob<ProjectTab[]>('/src/features/*/projectTabs.ts', { eager: true, import: 'projectTabs' }),
)
  .flat()
  .filter(({ holds, needsSharing }) => holds && !needsSharing)

test.each([
  ['en', /^(In the project, open|Open the project)/, "'Add'"],
  ['de', /^(Öffne im Projekt|Öffne das Projekt)/, "'Hinzufügen'"],
] as const)('says how to get a tab that a new project lacks, in %s', (lang, opening, add) => {
  // Kept in their quotes, so that a tab's name used as a plain word doesn't count.
  const names = laterTabs.map(({ titleKey }) => `'${dictionaries[lang][titleKey]}'`)
  // The step that opens the tab and the one that names the button may be different steps of the
  // same section.
  const silent = [...topics[lang]].flatMap(([id, { sections }]) =>
    sections
      .map(({ steps }) => textsIn(steps))
      .filter((steps) =>
        steps.some((step) => opening.test(step) && names.some((name) => step.includes(name))),
      )
      .filter((steps) => !steps.some((step) => step.includes(add)))
      .map(([step]) => `${id}: ${step}`),
  )
  expect(silent).toEqual([])
})

test('each topic has its place, leads to others that exist, and is built alike in both languages', () => {
  expect([...topics.en.keys()].sort()).toEqual([...topicMeta.keys()].sort())
  // Order counts too: `Object.keys` follows the file, so sections and their fields must stand in
  // the same sequence in both languages.
  const shapeOf = ({ id, order, footer, sections }: HelpTopic) => ({
    id,
    order,
    hasFooter: Boolean(footer),
    sections: sections.map((section) => [section.id, Object.keys(section), section.relatedTopics]),
  })
  for (const [id, topic] of topics.en) {
    expect(topic.id).toBe(id)
    const place = topicMeta.get(id)?.pages[0]
    if (place) {
      expect(
        titleOf(place, (_key, text) => text),
        place,
      ).toBeTruthy()
    }
    // A topic may lack its German file, but not its English one.
    const translated = topics.de.get(id)
    if (translated) expect(shapeOf(translated)).toEqual(shapeOf(topic))
  }
  for (const language of Object.values(topics)) {
    for (const { sections } of language.values()) {
      // Links must stay within their language. As the shapes must match too, a German topic can
      // come only once those it relates to are there in German.
      for (const related of sections.flatMap(({ relatedTopics = [] }) => relatedTopics))
        expect([...language.keys()]).toContain(related)
    }
  }
})
