import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import type { ContentSources } from '@/shared/contexts/registries'
import { askedByServer, reachedByBrowser } from './outsideServices'
import { readOperator } from './readOperator'
import { privacyEnglish } from './texts/privacyEnglish'
import { privacyGerman } from './texts/privacyGerman'
import { termsEnglish } from './texts/termsEnglish'
import { termsGerman } from './texts/termsGerman'

const backend = join(import.meta.dirname, '../../../../backend')
const sources = import.meta.glob<{ contentSources: ContentSources }>(
  ['../../data/*/contentSources.ts', '../*/contentSources.ts'],
  { eager: true },
)

test('the policy names every service that pages and server may call', () => {
  const everySetting = new Proxy<Record<string, string>>({}, { get: () => 'on' })
  const ofPages = Object.values(sources).flatMap(({ contentSources }) =>
    Object.values(contentSources(everySetting)).flat(),
  )
  const ofServer = ['functions', 'src'].flatMap((folder) =>
    readdirSync(join(backend, folder), { recursive: true, encoding: 'utf8' })
      .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
      .flatMap(
        (name) => readFileSync(join(backend, folder, name), 'utf8').match(/(?<=')https:\/\/[^']+/g) ?? [],
      ),
  )
  expect(ofServer.length).toBeGreaterThan(3)
  const named = [...askedByServer, ...reachedByBrowser].map(({ host }) => host)
  const called = [...ofPages, ...ofServer]
    .filter((address) => address.startsWith('https://'))
    .map((address) => new URL(address).host)
  expect(called.filter((host) => host.includes('.') && !named.includes(host))).toEqual([])
})

test('both languages have the same sections, so that links lead to their place in each', () => {
  const idsOf = ({ sections }: typeof privacyEnglish) => sections.map(({ id }) => id)
  expect(idsOf(privacyGerman)).toEqual(idsOf(privacyEnglish))
  expect(idsOf(termsGerman)).toEqual(idsOf(termsEnglish))
})

test('the file about the operator is taken whole, or refused with the reason', () => {
  const facts = { name: 'Kranich Film GmbH', address: ['Hafenstraße 4'], email: 'a@kranich.example' }
  expect(readOperator(JSON.stringify({ ...facts, vatId: 'DE1' }))).toEqual({ ...facts, vatId: 'DE1' })
  for (const [change, reason] of [
    [{ vatID: 'DE1' }, '"vatID" is unknown'],
    [{ address: 'Hafenstraße 4' }, '"address" has to be a list of lines'],
    [{ phone: 49 }, '"phone" has to be a text'],
    [{ email: undefined }, 'It lacks email'],
  ] as const)
    expect(() => readOperator(JSON.stringify({ ...facts, ...change }))).toThrow(reason)
})
