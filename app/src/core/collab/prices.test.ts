import { expect, it } from 'vitest'
import type { CollabServer } from '@/data/collab'
import { projects } from '@/data/records/projects'
import { STORAGE_VERSION } from '@/data/schema'
import { createDice } from '@/data/sync/testing/randomEdits'
import { isEqual } from '@/shared/utils/difference'
import type { Project } from '@/types'
import { projectParts } from './projectParts'
import { InMemoryCollabServer } from './testing/InMemoryCollabServer'
import { SimulatedMember } from './testing/SimulatedMember'

/** A project in which everything costs something, or nothing, or has an empty price. */
function projectWith(price: (place: string) => unknown): Project {
  const priced = (field: string, place: string) => {
    const value = price(place)
    return value === undefined ? {} : { [field]: value }
  }
  const supplier = { id: 'house', type: 'rental', ...priced('customRate', 'supplier') }
  return projects.read?.({
    id: 'p',
    name: 'Kaltes Ufer',
    crew: [{ id: 'ida', name: 'Ida', ...priced('dayRate', 'crew') }],
    categories: [
      {
        id: 'lenses',
        name: 'Lenses',
        items: [
          {
            id: 'zoom',
            name: 'Zoom',
            quantity: 1,
            _gearSetId: 'kit',
            ...priced('_gearSetPricePerDay', 'set'),
            providerAssignments: [supplier],
          },
        ],
      },
    ],
    temporaryGear: [],
    productionHub: { shootLocations: [{ id: 'quay', ...priced('locationFee', 'location') }] },
    settings: { insuranceSettings: { owned: { enabled: true, ...priced('ratePercent', 'insurance') } } },
    projectRequirements: { vehicles: [{ id: 'van', ...priced('dailyRate', 'vehicle') }] },
  }) as Project
}

const places = ['crew', 'set', 'supplier', 'location', 'insurance', 'vehicle']
const pricesIn = (value: unknown) => new Set(JSON.stringify(value ?? null).match(/\b7\d{4}\b/g))

/** Each noticed a safeguard that was taken out. `VITE_SEEDS=1000` adds others. */
const seeds = [60, 150, 152, 156, 167]
const others = Array.from({ length: Number(import.meta.env.VITE_SEEDS ?? 0) }, (_, index) => index + 1000)

it.each([...seeds, ...others])(
  'shows prices to those alone who may see them, loses none, and lets a deleted project go: seed %i',
  async (seed) => {
    const roll = createDice(seed)
    const server = new InMemoryCollabServer()
    let isCalm = false
    const happens = (oneIn: number) => !isCalm && roll(oneIn) === 0
    const unreliable = (uid: string) =>
      new Proxy(server.as(uid), {
        get:
          (target, name: keyof CollabServer) =>
          async (...input: never[]) => {
            if (happens(8)) throw new TypeError('offline')
            const answer = await (target[name] as (...given: never[]) => unknown)(...input)
            if (happens(8)) throw new TypeError('the answer is lost')
            return answer
          },
      })
    const people = ['owner', 'owner', 'm1', 'm1', 'm2'].map(
      (uid) =>
        new SimulatedMember(uid, unreliable(uid), () => {
          if (happens(30)) throw new Error('the page is gone')
        }),
    )
    const [owner, tablet] = people as [SimulatedMember, SimulatedMember]
    let last = 70000
    const nextPrice = (place: string) => (place === 'location' ? `${++last} EUR` : ++last)
    const empty = (place: string) => [undefined, null, place === 'location' ? '' : null][roll(3)]
    const begun = projectWith((place) => (place === 'crew' || roll(2) ? nextPrice(place) : empty(place)))
    server.ownRevs.set('p', 1)
    for (const device of [owner, tablet]) {
      device.ownVersion = { data: begun, schemaVersion: STORAGE_VERSION, rev: 1 }
      device.commit([{ key: 'projects', id: 'p', after: begun }])
    }
    // Nobody can be invited before that.
    while (!server.projects.get('p')?.parts.has('budget')) {
      await owner.driver.share('p').catch(() => {})
      await owner.driver.refresh()
    }
    server.join('p', 'm1', 'editor', true)
    server.join('p', 'm2', 'editor')

    const mayGo = new Set<string>()
    const written = new Set<string>()
    const noteGone = (before: unknown, after: unknown) => {
      const left = pricesIn(after)
      for (const price of pricesIn(before)) {
        if (!left.has(price)) mayGo.add(price)
      }
    }
    for (let step = 0; step < 60; step++) {
      const person = people[roll(people.length)] as SimulatedMember
      const mine = person.read('p')
      const what = roll(10)
      if (what < 5 && mine && person.isShared('p') && person.seesBudget('p')) {
        const place = places[roll(places.length)] as string
        const value = roll(3) ? nextPrice(place) : empty(place)
        const priced = projectWith((one) => (one === place ? value : `old ${one}`))
        const after = withPrice(mine, priced, place)
        noteGone(mine, after)
        for (const price of pricesIn(after)) written.add(price)
        person.commit([{ key: 'projects', id: 'p', before: mine, after }])
      } else if (what < 9) await person.driver.synchronize('p').catch(() => {})
      else if (roll(3) === 0) {
        const before = [person.memory, person.kept]
        person.restart() // what was not saved is gone with the page
        noteGone(before, [person.memory, person.kept])
      } else await person.driver.refresh()
    }

    isCalm = true
    for (let round = 0; round < 3; round++) {
      for (const person of people) await person.driver.refresh()
    }
    const parts = server.projects.get('p')?.parts
    const budget = parts?.get('budget')?.data ?? {}
    const [, , , , editor] = people as SimulatedMember[]
    expect([...pricesIn(editor?.read('p')), ...pricesIn(parts?.get('project'))]).toEqual([])
    for (const person of people.slice(0, 4)) {
      const own = projectParts.budget.take(person.read('p') as Project, undefined)
      expect(isEqual(own, budget), `${person.uid} has the prices that the server has`).toBe(true)
    }

    const standing = pricesIn([budget, ...people.map(({ memory, kept }) => [memory, kept])])
    expect([...written].filter((price) => !standing.has(price) && !mayGo.has(price))).toEqual([])

    await owner.driver.refresh()
    owner.remove('p')
    await server.as('owner').leave('p', true)
    await tablet.driver.refresh()
    expect(tablet.common, 'an edit that nobody made would bring the project back').toEqual(tablet.read('p'))
  },
)

/** The project with one price from another version of it. */
function withPrice(project: Project, from: Project, place: string): Project {
  const fields: Record<string, Partial<Project>> = {
    crew: { crew: from.crew ?? [] },
    location: { productionHub: from.productionHub ?? {} },
    insurance: {
      settings: { ...project.settings, insuranceSettings: from.settings?.insuranceSettings } as never,
    },
    vehicle: { projectRequirements: from.projectRequirements ?? {} },
  }
  const [category] = project.categories
  const [item] = category?.items ?? []
  const [next] = from.categories[0]?.items ?? []
  if (!category || !item || !next) return { ...project, ...fields[place] }
  const supplied = { ...item, providerAssignments: next.providerAssignments ?? [] }
  const { _gearSetPricePerDay: _old, ...unpriced } = item
  const set = {
    ...unpriced,
    ...('_gearSetPricePerDay' in next && { _gearSetPricePerDay: next._gearSetPricePerDay }),
  }
  if (place === 'supplier') return { ...project, categories: [{ ...category, items: [supplied] }] }
  if (place === 'set') return { ...project, categories: [{ ...category, items: [set as never] }] }
  return { ...project, ...fields[place] }
}
