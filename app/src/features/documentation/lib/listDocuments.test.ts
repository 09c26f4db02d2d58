import { expect, test } from 'vitest'
import { documentAddress, placeOf } from './documentAddress'
import { listDocuments } from './listDocuments'

const list = (
  texts: Record<string, string>,
  areas = [{ area: 'core', title: 'Core', features: [] as never[] }],
) => listDocuments(new Map(Object.entries(texts)), areas)

test.each([
  ['README.md', '/documentation/readme'],
  ['user/SEARCH.md', '/documentation/user/search'],
  ['features/quotes/design.md', '/documentation/features/quotes--design'],
])('%s is at %s', (path, address) => expect(documentAddress(placeOf(path))).toBe(address))

test('two documents of one address stop the build', () => {
  expect(() => list({ 'user/A/b.md': '', 'user/a--b.md': '' })).toThrow(
    /user\/A\/b.md and docs\/user\/a--b.md/,
  )
})

test('takes titles from headings, not from examples, and guides come first', () => {
  const documents = list({
    'dev/a.md':
      '---\ntitle: x\n---\n~~~\n# no\n~~~\n# **Sync** `engine`\n## [Why](./b.md) #\n```md\n## no\n```\n### How\n',
    'user/zoom.md': '# Zoom',
    'user/quickstart.md': '# Quick Start',
    'README.md': 'no heading',
  })
  expect(documents.map(({ title }) => title)).toEqual(['Quick Start', 'Zoom', 'README', 'Sync engine'])
  expect(documents.at(-1)?.headings).toEqual(['## Why', '### How'])
})

test('a folder of feature documents is one line in the group of its area', () => {
  const features = [{ slug: 'quotes', name: 'Quotes & Offers' }]
  const documents = listDocuments(
    new Map([
      ['features/quotes/design.md', '# Quotes — Design'],
      ['features/quotes/requirements.md', '# Quotes — Requirements'],
      ['features/sync/status.md', '# Sync — Status'],
    ]),
    [{ area: 'billing', title: 'Billing', features }],
  )
  expect(documents.map(({ category, line }) => [category, line])).toEqual([
    ['5-00-billing', null],
    ['5-00-billing', 'Quotes & Offers'],
    ['5-features', 'Sync'],
  ])
})
