import { type ChildProcess, spawn } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startMailServer } from '../../backend/test/mailServer'
import { findFreePort } from '../../tools/findFreePort.mjs'
import { findBrowser, findHeadlessShell, root } from '../../tools/setup.mjs'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { seedState } from './support/seed'
import { type BrowserContext, chromium, expect, type Page, test } from './support/test'

const count = 12
const folder = mkdtempSync(join(tmpdir(), 'kelvora-mails-'))
const running = new Set<ChildProcess>()

const end = (child: ChildProcess) =>
  new Promise<void>((resolve) => {
    running.delete(child)
    if (child.exitCode !== null) return resolve()
    child.once('exit', () => resolve())
    // The browser may have been started by a script, which would die alone.
    if (child.pid) process.kill(-child.pid, 'SIGKILL')
  })

async function startServer(origin: string, env: NodeJS.ProcessEnv = {}) {
  const PORT = new URL(origin).port
  const child = spawn(process.execPath, [join(root, 'backend/dist/server.js')], {
    stdio: 'ignore',
    detached: true,
    env: { ...process.env, PORT, DATA_DIR: join(folder, 'server'), HOLIDAYS_URL: 'off', ...env },
  })
  running.add(child)
  await expect
    .poll(() =>
      fetch(`${origin}/api/config`).then(
        ({ ok }) => ok,
        () => false,
      ),
    )
    .toBe(true)
  return child
}

/** A browser that can be killed as a whole, and keeps what it has on the disk. */
async function startBrowser() {
  const data = join(folder, 'browser')
  const portFile = join(data, 'DevToolsActivePort')
  rmSync(portFile, { force: true })
  const flags = ['--headless=new', '--no-sandbox', '--no-first-run', '--remote-debugging-port=0']
  const program = findHeadlessShell() ?? findBrowser() ?? ''
  const child = spawn(program, [...flags, `--user-data-dir=${data}`, 'about:blank'], { detached: true })
  running.add(child)
  const readPort = () => {
    try {
      return readFileSync(portFile, 'utf8').split('\n')[0]
    } catch {
      return ''
    }
  }
  await expect.poll(readPort).toBeTruthy()
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${readPort()}`)
  return { child, context: browser.contexts()[0] as BrowserContext }
}

const invoices = Array.from({ length: count }, (_, index) => ({
  id: `invoice-${index}`,
  invoiceNumber: `RE-2026-${1000 + index}`,
  status: 'finalized' as const,
  invoiceDate: '2026-12-01',
  dueDate: '2027-01-14',
  currency: 'EUR',
  total: 119,
  subtotal: 100,
  customerSnapshot: { name: `Customer ${index}`, email: `customer-${index}@example.org` },
  lineItems: [{ id: 'a', description: `Focus ${index}`, quantity: 1, unitPrice: 100, taxRate: 19 }],
}))

/** Each is read over and sent. */
async function sendAll(page: Page, origin: string) {
  for (const { id } of invoices) {
    await page.goto(`${origin}/accounting/invoices/${id}`)
    await page.getByRole('button', { name: 'Send' }).click()
    await page.locator('[role$=dialog]').getByRole('button', { name: 'Send', exact: true }).click()
    await expect(page.getByText(/The mail to .* is waiting/)).toBeVisible()
  }
}

test.afterAll(async () => {
  await Promise.all([...running].map(end))
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
})

test('mails that were written without a server arrive once each, although the browser is killed again and again', async () => {
  test.setTimeout(600_000)
  const origin = `http://127.0.0.1:${await findFreePort()}`
  const mails = await startMailServer()
  /** The first one confirms the account. */
  const isLetter = ({ to }: { to: string[] }) => to.join().startsWith('customer-')
  const letters = () => mails.received.filter(isLetter)
  const silent = await startServer(origin) // shows the mail that confirms an account
  const account = await createAccount(origin)
  await end(silent)
  await startServer(origin, { SMTP_URL: mails.url })

  const first = await startBrowser()
  await account.signIn(first.context)
  const unreachable = /\/(functions|storage)\/v1\//
  await first.context.route(unreachable, (route) => route.abort())
  const page = await first.context.newPage()
  await seedState(page, { ...sampleState(1), invoices }, origin)
  await sendAll(page, origin)
  expect(letters()).toEqual([])
  await end(first.child)

  let lost = 0
  for (let kills = 0; kills < 6; kills++) {
    const { child, context } = await startBrowser()
    await account.signIn(context)
    // Some answers get lost; what is on its way when the browser dies fails.
    await context.route('**/send-email-notification', async (route) => {
      const answer = await route.fetch().catch(() => null)
      const isLost = Math.random() < 0.2
      if (answer && isLost) lost++
      await (answer && !isLost ? route.fulfill({ response: answer }) : route.abort()).catch(() => {})
    })
    const opened = await context.newPage()
    await opened.goto(origin).catch(() => {})
    await new Promise((resolve) => setTimeout(resolve, 500 + Math.random() * 2500))
    await end(child)
  }
  const last = await startBrowser()
  await account.signIn(last.context)
  const calm = await last.context.newPage()
  await calm.goto(`${origin}/settings/accounting/mail`)
  await expect(calm.getByRole('heading', { name: 'All mails' })).toBeVisible()
  await expect(calm.getByText(/The mail to/)).toHaveCount(0, { timeout: 120_000 })
  await expect.poll(() => letters().length, { timeout: 60_000 }).toBe(count)
  await calm.waitForTimeout(5000) // The server sends every 3 seconds: nothing may follow.

  const read = (await mails.readAll()).filter(isLetter)
  expect(read.map(({ to }) => to.join()).sort()).toEqual(
    invoices.map(({ customerSnapshot: { email } }) => email).sort(),
  )
  for (const { to, subject, attachments } of read) {
    const { invoiceNumber } =
      invoices.find(({ customerSnapshot }) => to.includes(customerSnapshot.email)) ?? {}
    expect(subject).toContain(invoiceNumber)
    expect(attachments).toMatchObject([{ filename: `${invoiceNumber}.pdf`, mimeType: 'application/pdf' }])
    expect(
      Buffer.from(attachments[0]?.content as ArrayBuffer)
        .subarray(0, 5)
        .toString(),
    ).toBe('%PDF-')
  }
  await calm.goto(`${origin}/accounting/invoices/invoice-${count - 1}`)
  await expect(calm.locator('.sales-editor > .head')).toContainText('Sent')
  test.info().annotations.push({ type: 'lost answers', description: String(lost) })
  mails.stop()
})
