import { groupBy } from '@common/groupBy'
import { generateId } from '@/shared/utils/generateId'
import { editDistance } from './editDistance'
import { plainScriptLines } from './scriptText'

export interface ComparableScene {
  scene_number?: string
  heading?: string
  body_text?: string
  /** Who speaks in it. */
  characters?: readonly string[]
}

export type MergedStatus = 'new' | 'updated' | 'unmodified'

export type ReconciledScene<Scene> = Scene & { id: string; _mergedStatus: MergedStatus }

const sameScene = 0.75

interface Prepared {
  number: string
  speakers: string
  heading: string
  text: string
  words: Map<string, number>
  count: number
}

const tidy = (text: string) => text.replace(/\s+/g, ' ').trim()

function prepare({ scene_number, heading, body_text, characters = [] }: ComparableScene): Prepared {
  // Line ends differ between the forms of one script, and so does its markup.
  const text = tidy(plainScriptLines(body_text).join(' '))
  const words = new Map<string, number>()
  const list = text ? text.split(' ') : []
  for (const word of list) words.set(word, (words.get(word) ?? 0) + 1)
  return {
    number: tidy(scene_number ?? ''),
    speakers: characters.toSorted().join('\n'),
    heading: tidy(heading ?? ''),
    text,
    words,
    count: list.length,
  }
}

function countShared(first: Prepared, second: Prepared): number {
  const [few, many] = first.words.size < second.words.size ? [first, second] : [second, first]
  let shared = 0
  for (const [word, count] of few.words) shared += Math.min(count, many.words.get(word) ?? 0)
  return shared
}

/** Shared words, as a part of all words: 1 only for equal texts. */
const textLikeness = (first: Prepared, second: Prepared): number =>
  first.text === second.text
    ? 1
    : Math.min(0.999, (2 * countShared(first, second)) / (first.count + second.count))

/** Whether a scene is what was left of another one: the rest may be a scene of its own now, and longer. */
const isPartOf = (scene: Prepared, whole: Prepared): boolean =>
  scene.count > 0 && countShared(scene, whole) / scene.count >= sameScene

/**
 * Tells which scenes come back in a script, by their words: in a series each episode has the same rooms, often under the same
 * numbers. Those decide only where a scene has no text.
 */
export function findKept(incoming: readonly ComparableScene[]): (scene: ComparableScene) => boolean {
  const byHeading = groupBy(incoming.map(prepare), ({ heading }) => heading)
  return (scene) => {
    const before = prepare(scene)
    const candidates = byHeading.get(before.heading) ?? []
    return candidates.some((after) =>
      before.text && after.text
        ? textLikeness(before, after) * 0.6 + 0.4 >= sameScene
        : before.number === after.number,
    )
  }
}

/** Scenes by number and heading, or by their number alone, where only one has them. */
function uniqueNames(scenes: readonly Prepared[], isByNumber = false): Map<string, number> {
  const names = scenes.map(({ number, heading }) => {
    if (isByNumber) return number
    return heading ? `${number}\n${heading}` : ''
  })
  const counts = new Map<string, number>()
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1)
  return new Map(names.flatMap((name, index) => (name && counts.get(name) === 1 ? [[name, index]] : [])))
}

/** Fewer scenes may be alike by chance. */
const fewestTranslated = 3

/**
 * Pairs scenes that were translated, as [new, old]. Their words and headings are others, but most have the same speakers
 * under their number. Of a film in two languages only some were.
 */
function pairTranslated(fresh: ReadonlyMap<number, Prepared>, old: ReadonlyMap<number, Prepared>) {
  const placesOf = (scenes: ReadonlyMap<number, Prepared>) => {
    const places = [...scenes.keys()]
    return [...uniqueNames([...scenes.values()], true)].map(([number, at]) => [number, places[at]] as const)
  }
  const numbers = new Map(placesOf(old))
  const pairs = placesOf(fresh).flatMap(([number, position]): [number, number][] => {
    const index = numbers.get(number)
    return index === undefined || position === undefined ? [] : [[position, index]]
  })
  const alike = pairs.filter(([position, index]) => {
    const { speakers = '' } = fresh.get(position) ?? {}
    return speakers && speakers === old.get(index)?.speakers
  })
  return alike.length >= Math.max(fewestTranslated, fresh.size / 2) ? pairs : []
}

/**
 * Finds the scenes of a revised script again, so that shots, plans and cast stay with them: first those that are
 * equal, then, in the script's order, those that resemble each other most, and last those that were written anew under
 * their number and heading. Where a scene was cut in two, the part that keeps both is the old one. A scene is a step.
 */
export function* mergeReimportedScenes<Scene extends ComparableScene>(
  incoming: readonly Scene[],
  existing: readonly (ComparableScene & { id: string })[] = [],
): Generator<undefined, ReconciledScene<Scene>[]> {
  const old: Prepared[] = []
  const fresh: Prepared[] = []
  for (const [scenes, prepared] of [
    [existing, old],
    [incoming, fresh],
  ] as const) {
    for (const scene of scenes) {
      yield
      prepared.push(prepare(scene))
    }
  }
  const free = new Set(existing.keys())
  const idOf = (index: number) => existing[index]?.id as string
  const matches = new Map<number, { id: string; isEqual: boolean }>()
  const keyOf = ({ heading, text }: Prepared) => `${heading}\n${text}`
  const equal = new Map<string, number[]>()
  for (const [index, scene] of old.entries()) {
    const key = keyOf(scene)
    equal.set(key, [...(equal.get(key) ?? []), index])
  }
  for (const [position, scene] of fresh.entries()) {
    const index = equal.get(keyOf(scene))?.shift()
    if (index === undefined) continue
    matches.set(position, { id: idOf(index), isEqual: true })
    free.delete(index)
  }
  const headings = new Map<string, number>()
  const headingLikeness = (first: string, second: string) => {
    if (first === second) return 1
    const key = `${first}\n${second}`
    const known = headings.get(key)
    if (known !== undefined) return known
    const likeness = 1 - editDistance(first, second) / Math.max(first.length, second.length)
    headings.set(key, likeness)
    return likeness
  }
  const oldNames = uniqueNames(old)
  const freshNames = uniqueNames(fresh)
  const namesakes = new Map([...freshNames].map(([name, position]) => [position, oldNames.get(name)]))
  for (const [position, scene] of fresh.entries()) {
    if (matches.has(position)) continue
    yield
    let best = -1
    let bestScore = 0
    for (const index of free) {
      const other = old[index] as Prepared
      const longest = scene.count + other.count
      // The shorter text can't share more words than it has: most pairs are settled by their length alone.
      const limit = longest ? (2 * Math.min(scene.count, other.count)) / longest : 1
      if (limit * 0.6 + 0.4 < sameScene) continue
      const text = textLikeness(scene, other)
      if (text * 0.6 + 0.4 < sameScene || text * 0.6 + 0.4 <= bestScore) continue
      const score = text * 0.6 + headingLikeness(scene.heading, other.heading) * 0.4
      if (score > bestScore) {
        best = index
        bestScore = score
      }
    }
    if (bestScore < sameScene) {
      const namesake = namesakes.get(position)
      if (namesake === undefined || !free.has(namesake)) continue
      if (!isPartOf(scene, old[namesake] as Prepared)) continue
      best = namesake
    }
    matches.set(position, { id: idOf(best), isEqual: false })
    free.delete(best)
  }
  for (const [position, index] of namesakes) {
    if (matches.has(position) || index === undefined || !free.delete(index)) continue
    matches.set(position, { id: idOf(index), isEqual: false })
  }
  const unmatched = new Map([...fresh.entries()].filter(([position]) => !matches.has(position)))
  const left = new Map([...old.entries()].filter(([index]) => free.has(index)))
  for (const [position, index] of pairTranslated(unmatched, left))
    matches.set(position, { id: idOf(index), isEqual: false })
  return incoming.map((scene, position) => {
    const match = matches.get(position)
    if (!match) return { ...scene, id: generateId(), _mergedStatus: 'new' }
    return { ...scene, id: match.id, _mergedStatus: match.isEqual ? 'unmodified' : 'updated' }
  })
}
