import { readFile } from 'node:fs/promises'
import { expect, test } from '@playwright/test'
import { createAccount } from './support/account'
import { arrive } from './support/people'

test('a card that Offshoot copies is followed in Kelvora, by a script that was made there', async ({
  browser,
  baseURL,
}) => {
  const { page } = await arrive(browser, baseURL, createAccount(new URL(baseURL ?? '').origin))
  await page.goto('/data-management')
  await page.getByRole('button', { name: 'Copy card' }).click()
  await page.getByPlaceholder('Another production').fill('Kaltes Ufer')
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await page.getByRole('button', { name: 'Start day 1' }).click()
  await page.getByRole('button', { name: 'Add camera' }).click()
  await page.getByRole('dialog').getByLabel('Camera').fill('ALEXA Mini LF')
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await page.getByTestId('dm-cards-add-A').click()
  await page.goto(`${page.url().replace(/&step=[^&]*/, '')}&step=transfer`)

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
})
