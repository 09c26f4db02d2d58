import { readFile } from 'node:fs/promises'
import { manyCopiedCards } from '../test/copiedCards'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { arrive } from './support/people'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

test('a card that Offshoot copies is followed in Kelvora, by a script that was made there', async ({
  browser,
  baseURL,
}) => {
  const { page } = await arrive(browser, baseURL, createAccount(new URL(baseURL ?? '').origin))
  await seedState(page, { ...sampleState(1), ...manyCopiedCards(1, 1), offloads: [] })
  await page.goto('/data-management?production=nordkante&day=2026-01-01&card=A001&step=transfer')
  await page.getByRole('button', { name: 'Copy with Offshoot' }).click()
  const label = await page.getByRole('definition').first().innerText()
  expect(label).toMatch(/^A001 \[[\w-]+\]$/)
  await page.getByRole('button', { name: 'See its progress here' }).click()
  await page.getByRole('button', { name: 'Make a script' }).click()
  await expect(page.getByText('The server takes this key.')).toBeVisible()
  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Save script' }).click()
  const script = await readFile(await (await saving).path(), 'utf8')
  await page.getByRole('button', { name: 'Done' }).click()

  const [address = '', key = ''] = ['ADDRESS', 'KEY'].map((name) =>
    JSON.parse(new RegExp(`^${name} = (.*)$`, 'm').exec(script)?.[1] ?? '""'),
  )
  const event = {
    type: 'transfer_completed',
    session_label: label,
    data: { destinations: ['/a/A001', '/b/A001'] },
  }
  const answer = await page.request.post(address, {
    headers: { authorization: `Bearer ${key}` },
    data: { events: [event] },
  })
  expect(answer.ok()).toBe(true)
  await expect(page.getByRole('heading', { name: 'A001 is copied' })).toBeVisible()

  // A key that is taken back leaves the list at once.
  await page.goto(page.url())
  await page.getByRole('button', { name: 'Copy with Offshoot' }).click()
  await page.getByRole('button', { name: 'See its progress here' }).click()
  const remove = page.getByRole('button', { name: /^Take back the key/ })
  await remove.click()
  await remove.click()
  await expect(remove).toHaveCount(0)
})
