import { cp, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createPageHandler } from '../../backend/src/pages'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

let folder = ''
let server: Server
let address = ''

test.beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'update-'))
  await cp(join(import.meta.dirname, '../dist'), folder, { recursive: true })
  server = createServer(createPageHandler(folder))
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
})
test.afterAll(async () => {
  server.close()
  server.closeAllConnections()
  await rm(folder, { recursive: true })
})

async function change(name: string, edit: (text: string) => string) {
  const text = await readFile(join(folder, name), 'utf8')
  const edited = edit(text)
  expect(edited).not.toBe(text)
  await writeFile(join(folder, name), edited)
}

test('a new version is offered, and each tab changes over when that is accepted', async ({
  page,
  context,
}) => {
  await page.goto(address)
  await waitForServiceWorker(page)
  // A page that compares builds only after the change below would change over by itself.
  await page.reload({ waitUntil: 'commit' })
  await page.waitForResponse('**/version.json')

  await change('index.html', (text) => text.replace('<html', '<html data-build="next"'))
  await change('version.json', (text) => text.replace(/"buildId":"/, '"buildId":"next-'))
  await change('sw.js', (text) => text.replace(/(\/index\.html\W+revision\W+)/, '$1next'))

  const otherTab = await context.newPage()
  await otherTab.goto(address)
  // A tab that is still starting while the other one changes over would do so by itself.
  for (const tab of [page, otherTab])
    await expect(tab.getByRole('button', { name: 'Reload now' })).toBeVisible()
  for (const tab of [page, otherTab]) {
    await expect(tab.locator('html')).not.toHaveAttribute('data-build')
    await tab.getByRole('button', { name: 'Reload now' }).click()
    await expect(tab.locator('html')).toHaveAttribute('data-build', 'next')
    await expect(tab.getByRole('heading', { level: 1 })).toBeVisible()
  }
})
