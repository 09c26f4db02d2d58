import { expect, test } from '@playwright/test'
import { sampleProject, sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'

const crew = [{ id: 'tilda', name: 'Tilda Arens', role: 'DoP' }]
const state = { ...sampleState(1), projects: [{ ...sampleProject(), crew }] }
const path = '/project/kaltes-ufer?tab=daily-report'

test('a report keeps the cards that another window adds while its notes are written', async ({
  page,
  context,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, state)
  await page.goto(path)
  await page.getByRole('button', { name: "Start today's report" }).click()
  const notes = page.getByLabel('Notes').last()
  await expect(notes).toBeFocused()
  await expect(page.getByText('Tilda Arens')).toBeVisible()
  await expectAccessible(page)

  const other = await context.newPage()
  await other.goto(page.url())
  await other.getByText('A001', { exact: true }).click()
  await notes.pressSequentially('Rain from 15:40.')
  await other.getByRole('button', { name: 'Add card' }).click()
  await other.getByLabel('Size').last().fill('512')
  await expectAccessible(other)
  await notes.pressSequentially(' Boom was wet.')
  await expect(page.getByText('A001, A002, 512 GB')).toBeVisible()
  await expect(other.getByLabel('Notes').last()).toHaveValue('Rain from 15:40. Boom was wet.')

  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export PDF' }).click()
  expect((await file).suggestedFilename()).toMatch(/^Kaltes_Ufer_\d{6}_SDR\.pdf$/)
  const paper = await readPdf(await file)
  for (const text of ['A002', '512 GB', 'Boom was wet.', 'Tilda Arens']) expect(paper).toContain(text)

  await page.getByRole('button', { name: /^Undo/ }).click()
  await expect(notes).toHaveValue('')
  await expect(page.getByText('A001, A002, 512 GB')).toBeVisible()
})

test('a sent report opens for whoever has its link, until it is withdrawn', async ({
  page,
  context,
  baseURL,
}) => {
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  await seedState(page, state)
  await page.goto(path)
  await page.getByRole('button', { name: "Start today's report" }).click()
  await page.getByRole('button', { name: 'Send…' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Make link' }).click()
  const link = await dialog.getByLabel('Link').inputValue()
  const asStranger = () => fetch(link)
  expect((await (await asStranger()).text()).slice(0, 5)).toBe('%PDF-')
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await page.getByLabel('Notes').last().fill('Rain')
  await page.getByRole('button', { name: 'Send…' }).click()
  await expect(dialog.getByText('You have changed it since.')).toBeVisible()
  await dialog.getByRole('button', { name: 'Withdraw link' }).click()
  await expect(dialog.getByLabel('Link')).toHaveCount(0)
  expect((await asStranger()).ok).toBe(false)
})
