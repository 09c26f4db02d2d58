import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import german from '@/i18n/german'
import { type Dictionary, textsByKey } from '@/i18n/lookup'
import { tourMeta } from './tourMeta'
import type { Walkthrough } from './walkthrough'

const byId = (files: Record<string, Walkthrough>) =>
  new Map(Object.entries(files).map(([path, tour]) => [path.replace(/.*\/|\.json$/g, ''), tour]))
const tours = {
  en: byId(import.meta.glob<Walkthrough>('../walkthroughs/*.json', { eager: true, import: 'default' })),
  de: byId(import.meta.glob<Walkthrough>('../walkthroughs/de/*.json', { eager: true, import: 'default' })),
}
const dictionaries = {
  en: textsByKey(import.meta.glob<Dictionary>('/src/i18n/en/*.json', { eager: true, import: 'default' })),
  de: german,
}

test.each(['en', 'de'] as const)('steps name only what stands on the screen, in %s', (lang) => {
  const onScreen = new Set(Object.values(dictionaries[lang]))
  const unknown = [...tours[lang]].flatMap(([id, { steps }]) =>
    steps.flatMap(({ title, content, tip = '' }) =>
      [title, content, tip].flatMap((text) => {
        const pieces = text.split("'")
        if (pieces.length % 2 === 0) return `${id}: a quote that nobody closes in “${text}”`
        return pieces
          .filter((piece, index) => index % 2 && !onScreen.has(piece))
          .map((name) => `${id}: ${name}`)
      }),
    ),
  )
  expect(unknown).toEqual([])
})

const guide = '../../../../../docs/features/guided-tour-overhaul/copy-style-guide.md'
/** Words and emojis of its tables. */
const inGuide = new Set(readFileSync(new URL(guide, import.meta.url), 'utf8').split(/[\s|]+/))
const beginnings = {
  en: {
    click: /^Click /,
    focus: /^(Click|Tap) into /,
    input: /^Type /,
    change: /^(Choose|Pick) /,
    none: /^(This is|Notice|Here is) /,
  },
  de: {
    click: /^Klick /,
    focus: /^(Klick|Tipp) in /,
    input: /^Tipp /,
    change: /^Wähl /,
    none: /^(Das ist|Achte auf|Hier) /,
  },
}
const countSentences = (text: string) => text.match(/[.!?](?=\s|$)/g)?.length ?? 0

test.each(['en', 'de'] as const)('steps are worded as their style guide wants it, in %s', (lang) => {
  const odd = [...tours[lang].values()].flatMap(({ id: tour, steps }) =>
    steps
      .filter(({ kind }) => kind !== 'welcome')
      .filter(
        ({ title, content, tip = '', icon = '', target, waitFor }) =>
          title.split(' ').length > (lang === 'en' ? 6 : 7) ||
          /[.:!?]$/.test(title) ||
          countSentences(content) > 2 ||
          countSentences(tip) > 1 ||
          !inGuide.has(icon) ||
          (target && !beginnings[lang][waitFor?.event ?? 'none'].test(content)),
      )
      .map(({ id }) => `${tour}: ${id}`),
  )
  expect(odd).toEqual([])
})

test('a step that names keys is left out where there are none', () => {
  const odd = [...tours.en.values()].flatMap(({ id: tour, steps }) =>
    steps
      .filter(({ content, tip = '', only }) => (content + tip).includes('<kbd>') && !only)
      .map(({ id }) => `${tour}: ${id}`),
  )
  expect(odd).toEqual([])
})

const source = new URL('../../../', import.meta.url)
const code = readdirSync(source, { recursive: true, encoding: 'utf8' })
  .filter((path) => /(?<!\.test)\.tsx?$/.test(path))
  .map((path) => readFileSync(new URL(path, source), 'utf8'))
  .join('\n')

test('each thing that a tour lights has its name in the code', () => {
  const names = new Set(
    [...code.matchAll(/data-tour(?:"|')?[=:] ?\{?["']([\w- ]+)["']/g)].flatMap(([, found = '']) =>
      found.split(' '),
    ),
  )
  const wanted = [...tours.en.values()].flatMap(({ id, steps }) =>
    steps.flatMap(({ target, waitFor }) =>
      [target, waitFor?.target].flatMap((name) => (name ? [`${id}: ${name}`] : [])),
    ),
  )
  expect(wanted.filter((entry) => !names.has(entry.replace(/.*: /, '')))).toEqual([])
})

test('the head of each page with a tour offers one', () => {
  const offered = new Set([...code.matchAll(/(?<!-)\btour(?:=|: )["']([\w-]+)["']/g)].map(([, id]) => id))
  expect([...offered].filter((id) => !tourMeta.has(id ?? ''))).toEqual([])
  const served = new Set([...tourMeta].filter(([id]) => offered.has(id)).map(([, { page }]) => page))
  expect([...tourMeta].filter(([, { page }]) => !served.has(page))).toEqual([])
})

test('a tour is the same in both languages but for its words, and follows others that exist', () => {
  const shapeOf = ({ id, trigger, prerequisite, steps }: Walkthrough) => ({
    id,
    trigger,
    prerequisite,
    steps: steps.map(({ title, content, tip, icon, ...step }) => ({ ...step, hasTip: tip !== undefined })),
  })
  expect([...tours.en.keys()].sort()).toEqual([...tourMeta.keys()].sort())
  expect([...tours.de.keys()].sort()).toEqual([...tours.en.keys()].sort())
  for (const [id, tour] of tours.en) {
    expect(tour.id).toBe(id)
    expect(shapeOf(tours.de.get(id) as Walkthrough)).toEqual(shapeOf(tour))
    expect(new Set(tour.steps.map((step) => step.id)).size).toBe(tour.steps.length)
    const chain = new Set([id])
    for (let before = tour.prerequisite; before; before = tours.en.get(before)?.prerequisite) {
      expect(tours.en.has(before), `${id} follows ${before}`).toBe(true)
      expect(chain.has(before), `${id} waits for itself`).toBe(false)
      chain.add(before)
    }
  }
})
