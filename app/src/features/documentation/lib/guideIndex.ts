import { getDidYouMeanWord, normalizeSearchText, withoutFillers } from '@/shared/utils/searchUtils'
import { DOCUMENTATION_INDEX } from './documentationIndex'
import { isGuide } from './documentFiles'
import { type FoundHeading, headingsOf } from './documentHeadings'
import { findModule } from './documentTexts'
import { parseFrontMatter } from './parseFrontMatter'

interface GuideSection extends FoundHeading {
  /** How much each word says of it, by the word's stem. */
  words: ReadonlyMap<string, number>
  /** How many words the section has. */
  length: number
}

/** Whether a section is left out of the search, since it says nothing of its own. */
const isLeftOut = (heading: string) =>
  /^(requirements|table of contents|related documentation|next steps)$/i.test(heading)

const inTitle = 3
const inHeading = 8
/** What has less than this part of the best answer's score only shares a word with the question. */
const worthShowing = 0.25

/** "batteries" and "battery", "changed" and "changes" are one word here. */
const stemOf = (word: string) =>
  word
    .replace(/ie[sd]$/, 'y')
    .replace(/(?<=.{3})(ing|ed|es|s|e)$/, '')
    .replace(/([^aeiou])\1$/, '$1')

export const stemsOf = (text: string) => (normalizeSearchText(text).match(/[\p{L}\d]+/gu) ?? []).map(stemOf)

/** What stands below each heading, in their order; first what stands above all of them. */
function splitAtHeadings(text: string): string[] {
  const parts = ['']
  let isCode = false
  for (const line of text.split('\n')) {
    if (line.startsWith('```')) isCode = !isCode
    if (!isCode && /^#{2,6} /.test(line)) parts.push('')
    else if (!/^# |^\*\*(Last Updated|Version):/.test(line))
      parts[parts.length - 1] += `${line.replace(/\]\([^)]*\)|<[^>]*>/g, ' ')}\n`
  }
  return parts
}

function describe(found: FoundHeading, text: string): GuideSection {
  const words = new Map<string, number>()
  const own = stemsOf(text)
  const count = (stems: readonly string[], weight: number) => {
    for (const stem of new Set(stems))
      words.set(stem, (words.get(stem) ?? 0) + weight / Math.sqrt(stems.length))
  }
  for (const stem of own) words.set(stem, (words.get(stem) ?? 0) + 1)
  count(stemsOf(found.document.title), found.heading ? inTitle : inHeading)
  count(stemsOf(found.heading?.title ?? ''), inHeading)
  return { ...found, words, length: own.length }
}

/** What the guides say in each of their sections. The device has their texts with the application. */
export async function loadGuideIndex(): Promise<GuideIndex> {
  const guides = DOCUMENTATION_INDEX.filter(({ path }) => isGuide(path))
  const sections = guides.map(async (document) => {
    const text = (await findModule(document.path)?.()) ?? ''
    const headings = headingsOf(document.path)
    let leftOut = 7
    return splitAtHeadings(parseFrontMatter(text).content).flatMap((part, index) => {
      const heading = headings[index - 1]
      if (heading && heading.level <= leftOut) leftOut = isLeftOut(heading.title) ? heading.level : 7
      return heading && leftOut < 7 ? [] : describe({ document, heading }, part)
    })
  })
  const all = (await Promise.all(sections)).flat()
  const counts = new Map<string, number>()
  for (const { words } of all) {
    for (const word of words.keys()) counts.set(word, (counts.get(word) ?? 0) + 1)
  }
  return { sections: all, counts: new Map([...counts].sort((a, b) => b[1] - a[1])) }
}

export interface GuideIndex {
  sections: readonly GuideSection[]
  /** In how many sections each word stands, with the frequent words first. */
  counts: ReadonlyMap<string, number>
}

/** What a typed word may mean: itself, else the words that begin so, else the one that looks most like it. */
function readingsOf(stem: string, counts: GuideIndex['counts']): string[] {
  if (counts.has(stem)) return [stem]
  const known = [...counts.keys()]
  const longer = stem.length < 3 ? [] : known.filter((word) => word.startsWith(stem))
  if (longer.length) return longer
  const meant = getDidYouMeanWord(known, stem, { maxDistance: stem.length < 6 ? 1 : 2 })
  return meant ? [meant] : []
}

/** The sections that answer a question as people type it, the best first. */
export function searchGuides({ sections, counts }: GuideIndex, question: string) {
  const asked = [...new Set(stemsOf(withoutFillers(question)))]
    .map((stem) => readingsOf(stem, counts))
    .filter((readings) => readings.length)
  const mean = sections.reduce((sum, { length }) => sum + length, 0) / sections.length
  const answers = sections.map((section) => {
    let score = 0
    let held = 0
    for (const readings of asked) {
      const best = readings.reduce((most, word) => Math.max(most, section.words.get(word) ?? 0), 0)
      if (!best) continue
      const count = readings.reduce((sum, word) => sum + (counts.get(word) ?? 0), 0)
      const rarity = Math.log(1 + sections.length / count)
      score += (rarity * best) / (best + 0.6 + (0.6 * section.length) / mean)
      held++
    }
    return { section, score: (score * held) / asked.length, isWhole: held === asked.length }
  })
  answers.sort((a, b) => b.score - a.score)
  const best = answers[0]?.score ?? 0
  return answers.filter(({ score }) => score > best * worthShowing)
}
