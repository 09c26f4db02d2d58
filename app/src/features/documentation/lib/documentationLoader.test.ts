import { afterEach, expect, test, vi } from 'vitest'
import { documentAt } from './documentationIndex'
import { documentationLoader } from './documentationLoader'
import { parseFrontMatter } from './parseFrontMatter'
import { resolveDocumentationLink } from './resolveDocumentationLink'

afterEach(() => vi.unstubAllGlobals())

test('loads a document whatever the case of its address, and only from its own category', async () => {
  const guide = await documentationLoader('User', 'QUICKSTART')
  expect(guide).toMatchObject({ path: 'user/quickstart.md', title: 'Quick Start' })
  expect(guide?.content).toMatch(/^# Quick Start\n/)
  expect(await documentationLoader('', 'quickstart')).toBeNull()
  expect(await documentationLoader('user', '__proto__')).toBeNull()
})

test.each([
  ['/documentation/', 'user/README.md'],
  ['/documentation/User/quickstart/', 'user/quickstart.md'],
  ['/documentation/%ZZ', undefined],
  ['/documentation/%ZZ/readme', undefined],
  ['/documentation/user/quickstart/more', undefined],
])('%s shows %s', (address, path) => expect(documentAt(address)?.path).toBe(path))

test('answers null for what is out of reach, and asks anew the next time', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const fetch = vi.fn().mockRejectedValueOnce(new TypeError('offline'))
  vi.stubGlobal('fetch', fetch)
  expect(await documentationLoader('dev', 'architecture')).toBeNull()
  fetch.mockResolvedValue(Response.json({ 'dev/ARCHITECTURE.md': '# Architecture' }))
  expect(await documentationLoader('dev', 'architecture')).toMatchObject({ content: '# Architecture' })
})

test('reads the front matter', () => {
  const text =
    '---\nat: 10:30\nisNew: true\nversion: 0.418.0\norder: 1e3\nquoted: "a: b"\nno pair\norder: 3\n---\n# Title\n'
  expect(parseFrontMatter(text)).toEqual({
    data: { at: '10:30', isNew: true, version: '0.418.0', order: 3, quoted: 'a: b' },
    content: '# Title\n',
  })
  const windows = '---\r\na: 1\r\n---\r\ntext'
  expect(parseFrontMatter(windows)).toEqual({ data: {}, content: windows })
})

test.each([
  ['dev/ARCHITECTURE.md', '../user/QUICKSTART.md?a=b#tips#2', '/documentation/user/quickstart', '#tips#2'],
  ['dev/ARCHITECTURE.md', 'ARCHITECTURE', '/documentation/dev/architecture', ''],
  ['dev/ARCHITECTURE.md', '/README/', '/documentation/readme', ''],
  ['dev/ARCHITECTURE.md', '../../../README.md', '/documentation/readme', ''],
  ['dev/ARCHITECTURE.md', '?x', '/documentation/dev/architecture', ''],
  ['', '#only', '/documentation/readme', '#only'],
])('from "%s", "%s" leads to %s%s', (path, href, to, hash) =>
  expect(resolveDocumentationLink(path, href)).toEqual({ to, hash }),
)

test.each(['', undefined, '../tools/check.mjs', '%ZZ.md', '../features/'])('%s leads nowhere', (href) =>
  expect(resolveDocumentationLink('dev/ARCHITECTURE.md', href)).toBeNull(),
)
