/*
 * Holds the legal texts and registers against the code itself, so that a new service, table or
 * bucket fails a test until it is written down. The tests read source, SQL and Markdown files from
 * the repository as plain text and search them with patterns. Two further tests compare the
 * languages and check how the operator's file is read.
 */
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

/**
 * Four steps up from app/src/features/legal lead to the root of the repository.
 */
const root = join(import.meta.dirname, '../../../..')
const registers = ['docs/legal/ROPA.md', 'docs/legal/DPA-register.md'] as const
const read = (path: string) => readFileSync(join(root, path), 'utf8')
/**
 * Goes through all subfolders and leaves out test files, whose addresses would otherwise count as
 * services.
 */
const filesBelow = (folder: string, ending: string) =>
  readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith(ending) && !name.includes('.test.'))
    .map((name) => read(join(folder, name)))
const sources = import.meta.glob<{ contentSources: ContentSources }>(
  ['../../data/*/contentSources.ts', '../*/contentSources.ts'],
  { eager: true },
)

test('policy and registers name every service that pages and server may call', () => {
  // Answers "on" to whatever setting is asked for, so that sources which depend on a setting are
  // listed too.
  const everySetting = new Proxy<Record<string, string>>({}, { get: () => 'on' })
  const ofPages = Object.values(sources).flatMap(({ contentSources }) =>
    Object.values(contentSources(everySetting)).flat(),
  )
  // Finds only addresses that stand directly after a single quote, and takes them up to the next
  // one.
  const ofServer = ['backend/functions', 'backend/src'].flatMap((folder) =>
    filesBelow(folder, '.ts').flatMap((text) => text.match(/(?<=')https:\/\/[^']+/g) ?? []),
  )
  // Guards the search itself: if folders moved or the pattern stopped matching, an empty list
  // would let the test pass.
  expect(ofServer.length).toBeGreaterThan(3)
  const services = [...askedByServer, ...reachedByBrowser]
  // Keeps only hosts with a dot. An address made of nothing but a setting would have the host "on"
  // here, which is no real service.
  const called = [...ofPages, ...ofServer]
    .filter((address) => address.startsWith('https://'))
    .map((address) => new URL(address).host)
    .filter((host) => host.includes('.'))
  // Hosts from the list are checked along with those from the code, so a listed service also has
  // to be in both registers. A known host is searched by its service's name, an unknown one by the
  // host.
  const lacking = [...new Set([...called, ...services.map(({ host }) => host)])].flatMap((host) => {
    const known = services.find((service) => service.host === host)
    return [
      ...(known ? [] : [`outsideServices.ts lacks ${host}`]),
      ...registers
        .filter((path) => !read(path).includes(known?.name ?? host))
        .map((path) => `${path} lacks ${known?.name ?? host}`),
    ]
  })
  expect(lacking).toEqual([])
})

test('the record of processing names every table and bucket', () => {
  const sql = ['backend/platform', 'backend/migrations'].flatMap((folder) => filesBelow(folder, '.sql'))
  // Takes the name without "public."; another schema stays part of it.
  const tables = sql.flatMap((text) =>
    [...text.matchAll(/^\s*create table (?:if not exists )?(?:public\.)?([\w.]+)/gim)].map(
      ([, name]) => name,
    ),
  )
  // Reads each insert up to its semicolon and takes the first quoted value after an opening
  // bracket, which is the first column of each row.
  const buckets = sql
    .flatMap((text) => text.match(/insert into storage\.buckets[^;]+/g) ?? [])
    .flatMap((rows) => [...rows.matchAll(/\(\s*'([^']+)'/g)].map(([, name]) => name))
  // Lower bounds, so that patterns which find too little fail here and do not pass as a complete
  // record.
  expect([tables.length > 70, buckets.length > 15]).toEqual([true, true])
  const record = read(registers[0])
  // The name has to stand in backticks, so a longer name that contains it does not count.
  expect(
    [...tables, ...buckets]
      .filter((name) => !record.includes(`\`${name}\``))
      .map((name) => `${registers[0]} lacks ${name}`),
  ).toEqual([])
})

test('both languages have the same sections, so that links lead to their place in each', () => {
  // The comparison covers the order too, not only which ids there are.
  const idsOf = ({ sections }: typeof privacyEnglish) => sections.map(({ id }) => id)
  expect(idsOf(privacyGerman)).toEqual(idsOf(privacyEnglish))
  expect(idsOf(termsGerman)).toEqual(idsOf(termsEnglish))
})

test('the file about the operator is taken whole, or refused with the reason', () => {
  const facts = { name: 'Kranich Film GmbH', address: ['Hafenstraße 4'], email: 'a@kranich.example' }
  const more = { vatId: 'DE1', agreements: { Stripe: '2026-12-24' } }
  expect(readOperator(JSON.stringify({ ...facts, ...more }))).toEqual({ ...facts, ...more })
  // Each change overwrites one fact of a valid file, so only that one can be the reason.
  // JSON.stringify drops a key that is undefined, which is how the last case comes to lack its
  // email.
  for (const [change, reason] of [
    [{ vatID: 'DE1' }, '"vatID" is unknown'],
    [{ address: 'Hafenstraße 4' }, '"address" has to be a list of lines'],
    [{ phone: 49 }, '"phone" has to be a text'],
    [{ agreements: { Stripe: 'yes' } }, '"agreements" has to be an object of days'],
    [{ email: undefined }, 'It lacks email'],
  ] as const)
    expect(() => readOperator(JSON.stringify({ ...facts, ...change }))).toThrow(reason)
})
