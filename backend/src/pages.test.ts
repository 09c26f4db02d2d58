import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createServer, request, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { brotliCompressSync } from 'node:zlib'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createPageHandler } from './pages'

let base = ''
let server: Server

beforeAll(async () => {
  base = await mkdtemp(join(tmpdir(), 'pages-'))
  await mkdir(join(base, 'site/assets'), { recursive: true })
  await writeFile(join(base, 'secret.txt'), 'secret')
  await writeFile(join(base, 'site/index.html'), 'entry page')
  await writeFile(join(base, 'site/assets/a.js'), 'script')
  server = createServer(createPageHandler(join(base, 'site')))
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
})
afterAll(async () => {
  server.close()
  await rm(base, { recursive: true })
})

/** `fetch` would tidy the address before it is sent. */
const get = (path: string, method = 'GET', accept = '*/*') =>
  new Promise<string>((resolve, reject) => {
    const { port } = server.address() as AddressInfo
    request({ host: '127.0.0.1', port, path, method, headers: { accept } }, (response) => {
      let body = ''
      response.on('data', (part) => {
        body += part
      })
      response.on('end', () => resolve(`${response.statusCode} ${body}`.trim()))
    })
      .on('error', reject)
      .end()
  })

test('serves files and the entry page, and nothing outside the folder', async () => {
  expect(await get('/assets/a.js')).toBe('200 script')
  expect(await get('/project/some-id?tab=crew')).toBe('200 entry page')
  expect(await get('/documentation/GUIDE.md', 'GET', 'text/html,*/*')).toBe('200 entry page')
  expect(await get('/assets/gone.js')).toBe('404 Not found')
  expect(await get('/../secret.txt')).toBe('404 Not found')
  expect(await get('/%2e%2e%2fsecret.txt')).toBe('404 Not found')
  expect(await get('/..%5csecret.txt')).toBe('404 Not found')
  expect(await get('/%zz')).toContain('entry page')
  expect(await get('/', 'POST')).toBe('405')
})

test('a page that was opened before an update gets the scripts of its version', async () => {
  await mkdir(join(base, 'earlier'))
  await writeFile(join(base, 'earlier/before.js'), 'older script')
  expect(await get('/assets/before.js')).toBe('200 older script')
  expect(await get('/assets/%2e%2e%2fsecret.txt')).toBe('404 Not found')
  expect(await get('/before.js')).toBe('404 Not found')
})

test('a page that stands in two languages comes in the one that was named, or that the browser likes', async () => {
  await mkdir(join(base, 'site/imprint'))
  await writeFile(join(base, 'site/imprint/index.html'), 'Imprint')
  await writeFile(join(base, 'site/imprint/index.de.html'), 'Impressum')
  const { port } = server.address() as AddressInfo
  const read = async (path: string, language: string) =>
    (await fetch(`http://127.0.0.1:${port}${path}`, { headers: { 'accept-language': language } })).text()
  expect(await read('/imprint', 'de-AT,en;q=0.8')).toBe('Impressum')
  expect(await read('/imprint', 'en-US,de;q=0.8')).toBe('Imprint')
  expect(await read('/imprint?lang=de', 'en-US')).toBe('Impressum')
  expect(await read('/imprint?lang=en', 'de-DE')).toBe('Imprint')
  expect(await read('/', 'de-DE')).toBe('entry page')
})

test('pages and workers name what they may load, and who may frame them', async () => {
  const entryPage = join(base, 'site/index.html')
  const policyOf = async (path: string) => {
    const { port } = server.address() as AddressInfo
    return (await fetch(`http://127.0.0.1:${port}${path}`)).headers.get('content-security-policy')
  }
  expect(await policyOf('/')).toBe("frame-ancestors 'self'")
  const tag = `<meta http-equiv="Content-Security-Policy" content="default-src 'self'" />`
  await writeFile(entryPage, `entry page ${tag}`)
  await writeFile(join(base, 'site/assets/pdf.worker-1.js'), '')
  for (const path of ['/', '/project/1', '/assets/pdf.worker-1.js'])
    expect(await policyOf(path)).toBe("default-src 'self'; frame-ancestors 'self'")
  // A page's own policy holds for its scripts, of which there are thousands.
  expect(await policyOf('/assets/a.js')).toBeNull()
  // Its library needs what no page may, and so has no network.
  await mkdir(join(base, 'site/tools/reading'), { recursive: true })
  await writeFile(join(base, 'site/tools/reading/paper.js'), '')
  expect(await policyOf('/tools/reading/paper.js')).toBe(
    "default-src 'none'; script-src 'self' 'unsafe-eval'; connect-src data:",
  )
})

test('a small script that was packed once goes on as it is to whoever can read that', async () => {
  await writeFile(join(base, 'site/assets/small.js'), 'small script')
  const { port } = server.address() as AddressInfo
  const ask = async (encoding: string) => {
    const response = await fetch(`http://127.0.0.1:${port}/assets/small.js`, {
      headers: { 'accept-encoding': encoding },
    })
    return [response.headers.get('content-encoding'), await response.text()]
  }
  for (const _ of ['first', 'again']) expect(await ask('gzip, br')).toEqual(['gzip', 'small script'])
  expect(await ask('identity')).toEqual([null, 'small script'])
  expect(await get('/assets/small.js', 'HEAD')).toBe('200')
})

test('hands the compressed copy of a file to whoever can read it, under its own type', async () => {
  await writeFile(join(base, 'site/assets/large.js'), 'script')
  await writeFile(join(base, 'site/assets/large.js.br'), brotliCompressSync('compressed script'))
  const { port } = server.address() as AddressInfo
  const ask = async (encoding: string) => {
    const response = await fetch(`http://127.0.0.1:${port}/assets/large.js`, {
      headers: { 'accept-encoding': encoding },
    })
    return [response.headers.get('content-type'), await response.text()]
  }
  const type = 'text/javascript; charset=utf-8'
  // Whoever asked before, with less or more.
  for (const _ of [1, 2]) {
    expect(await ask('gzip')).toEqual([type, 'script'])
    expect(await ask('gzip, br')).toEqual([type, 'compressed script'])
    expect(await ask('identity')).toEqual([type, 'script'])
  }
})

test('a page that was left is kept by no browser: in Safari the next one would wait for its database', async () => {
  const { port } = server.address() as AddressInfo
  const lifetimeOf = async (path: string) =>
    (await fetch(`http://127.0.0.1:${port}${path}`)).headers.get('cache-control')
  expect([await lifetimeOf('/'), await lifetimeOf('/project/some-id')]).toEqual(['no-store', 'no-store'])
  expect(await lifetimeOf('/assets/a.js')).toContain('immutable')
})
