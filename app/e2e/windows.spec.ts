import { sampleState } from '../test/sampleState'
import { row, setQuantity } from './support/gearRows'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

test('a project that is open in two windows takes the edits of both, and shows them in both', async ({
  page,
  context,
}) => {
  await seedState(page, sampleState(1))
  const other = await context.newPage()
  const windows = [page, other]
  await Promise.all(windows.map((window) => window.goto('/project/kaltes-ufer?tab=gear-list')))
  for (const quantity of [5, 7, 9]) {
    await Promise.all([
      setQuantity(page, 'ARRI ALEXA Mini LF', quantity),
      setQuantity(other, 'RED KOMODO-X 6K', quantity - 1),
    ])
  }
  await other.reload() // without a pause: the last edit is on its way
  for (const window of windows) {
    await expect(row(window, 'ARRI ALEXA Mini LF')).toContainText('9×')
    await expect(row(window, 'RED KOMODO-X 6K')).toContainText('8×')
    await expect(window.getByText('Changed in two windows')).toHaveCount(0)
  }
})

test('cameras that two windows add at the same moment both stand on the gear list', async ({
  page,
  context,
}) => {
  const { projects = [], ...state } = sampleState(1)
  const camera = { id: 'testcam', name: 'Testcam', category: 'cameras', isCustom: true }
  await seedState(page, {
    ...state,
    projects: projects.map((project) => ({ ...project, settings: {}, categories: [] })),
    deviceLibrary: { items: [camera] },
  })
  const windows = [page, await context.newPage()]
  const addButton = (window: Page) => window.getByRole('button', { name: 'Add Camera Package' })
  for (const window of windows) await window.goto('/project/kaltes-ufer?tab=camera-package')
  for (const window of windows) await expect(addButton(window)).toBeVisible()
  await Promise.all(
    windows.map(async (window) => {
      await addButton(window).click()
      await window.getByRole('combobox', { name: 'Camera', exact: true }).fill('Testcam')
      await window.keyboard.press('Enter')
    }),
  )
  for (const window of windows) {
    await window.getByRole('tab', { name: 'Gear List' }).click()
    await expect(window.locator('.gear-row')).toHaveText([/2×.*Testcam/s])
  }
})
