import { samplePreproduction } from '../test/samplePreproduction'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

async function drag(page: Page, from: { x: number; y: number }, to: { x: number; y: number }) {
  const touch = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints })
  await send('touchStart', [from])
  for (const part of [0.3, 0.6, 1])
    await send('touchMove', [{ x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part }])
  await send('touchEnd', [])
}

async function press(page: Page, place: { x: number; y: number }) {
  const touch = await page.context().newCDPSession(page)
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [place] })
  await expect(page.getByRole('menu')).toBeVisible()
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('a plan is drawn with one thumb, and its lamp is on the gear list as long as it stands', async ({
  page,
}) => {
  await seedState(page, { ...samplePreproduction(), floorPlans: [], floorPlanNodes: [] })
  await page.goto('/project/kaltes-ufer?tab=preproduction&view=floorplan')
  await page.getByRole('button', { name: 'New floor plan' }).first().tap()
  await page.getByRole('dialog').getByRole('button', { name: 'Studio' }).tap()
  const canvas = page.locator('.floor-plan .stage > canvas')
  await canvas.scrollIntoViewIfNeeded()
  const box = await canvas.boundingBox()
  if (!box) throw new Error('The plan is not on screen')
  const at = (x: number, y: number) => ({ x: box.x + box.width * x, y: box.y + box.height * y })
  const tap = async (place: { x: number; y: number }) => page.touchscreen.tap(place.x, place.y)
  const tools = page.getByRole('toolbar', { name: 'Tools' })
  const things = page.getByRole('list', { name: 'On this plan' })
  const chosen = things.locator('[aria-pressed="true"]')

  await tools.getByRole('button', { name: 'Camera' }).tap()
  await tap(at(0.35, 0.6))
  await expect(chosen).toHaveCount(1)
  await drag(page, at(0.35, 0.6), at(0.65, 0.6))
  await tap(at(0.5, 0.4))
  await expect(chosen).toHaveCount(0)
  await tap(at(0.65, 0.6))
  await expect(chosen).toHaveCount(1)
  await page.keyboard.press('Control+z')
  await tap(at(0.5, 0.4))
  await tap(at(0.35, 0.6))
  await expect(chosen).toHaveCount(1)

  const before = await things.getByRole('button').count()
  await press(page, at(0.35, 0.6))
  await page.getByRole('menuitem', { name: 'Duplicate' }).tap()
  await expect(things.getByRole('button')).toHaveCount(before + 1)
  await canvas.focus()
  await page.keyboard.press('Shift+F10')
  await page.getByRole('menuitem', { name: 'Delete' }).tap()
  await expect(things.getByRole('button')).toHaveCount(before)

  await tools.getByRole('button', { name: 'Walls' }).tap()
  for (const corner of [at(0.2, 0.15), at(0.5, 0.15), at(0.5, 0.3)]) await tap(corner)
  const bar = page.getByRole('toolbar', { name: 'Walls, corner by corner' })
  await bar.getByRole('textbox').fill('3')
  await bar.getByRole('button', { name: 'Done' }).tap()
  await expect(things.getByRole('button')).toHaveCount(before + 2)
  await things.getByRole('button', { name: 'Wall' }).last().focus()
  await page.getByRole('region', { name: 'Wall' }).getByRole('button', { name: 'All values' }).tap()
  await expect(page.getByRole('dialog').getByRole('textbox', { name: 'Length' })).toHaveValue('3')
  await page.keyboard.press('Escape')
  await tap(at(0.5, 0.45))

  const count = await things.getByRole('button').count()
  await tools.getByRole('button', { name: 'Light' }).tap()
  const picker = page.getByRole('dialog')
  const name = 'ARRI M18'
  await picker.getByRole('button', { name, exact: true }).tap()
  await picker.getByRole('button', { name: 'Place on the plan' }).tap()
  await expect(picker).toHaveCount(0)
  await tap(at(0.5, 0.35))
  await expect(things.getByRole('button')).toHaveCount(count + 1)
  await expect(page.getByText(`Added "${name}" to the gear list`)).toBeVisible()
  await page.keyboard.press('Control+z')
  await expect(things.getByRole('button')).toHaveCount(count)
  await page.keyboard.press('Control+Shift+z')
  await expect(things.getByRole('button')).toHaveCount(count + 1)

  const listed = page.locator('.gear-list').getByText(name, { exact: true })
  const openLights = async () => {
    await page.goto('/project/kaltes-ufer?tab=gear-list')
    await page.getByRole('radio', { name: 'Lighting' }).tap()
  }
  await openLights()
  await expect(listed.first()).toBeVisible()
  await page.goBack()
  await things.getByRole('button', { name }).focus()
  await page.getByRole('region', { name }).getByRole('button', { name: 'Delete' }).tap()
  await expect(things.getByRole('button')).toHaveCount(count)
  await openLights()
  await expect(listed).toHaveCount(0)
})

test('layers of a plan are hidden and locked', async ({ page }) => {
  await seedState(page, samplePreproduction())
  await page.goto('/project/kaltes-ufer?tab=preproduction&view=floorplan')
  const ebba = page.getByRole('list', { name: 'On this plan' }).getByRole('button', { name: 'Ebba' })
  const panel = page.getByRole('region', { name: 'Ebba' })
  const toggle = async (kind: string) => {
    await page.getByRole('button', { name: 'What is shown' }).click()
    await page.getByRole('menuitem', { name: kind }).click()
    await page.getByRole('menuitemcheckbox', { name: 'People' }).click()
    await page.keyboard.press('Escape')
    await page.keyboard.press('Escape')
  }
  await ebba.focus()
  await expect(panel).toBeVisible()
  await expectAccessible(page)
  await toggle('Lock')
  await expect(panel).toHaveCount(0)
  await expect(ebba).toHaveCount(1)
  await toggle('Hide')
  await expect(ebba).toHaveCount(0)
})

test('the picture of a plan is named after its project, as other papers are', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, samplePreproduction())
  await page.goto('/project/kaltes-ufer?tab=preproduction&view=floorplan')
  await page.getByRole('main').getByRole('button', { name: 'More', exact: true }).first().click()
  await page.getByRole('menuitem', { name: 'Export picture' }).click()
  const picture = page.waitForEvent('download')
  await page.getByRole('menuitem', { name: 'PNG' }).click()
  expect((await picture).suggestedFilename()).toMatch(/^Kaltes Ufer_.+_\d{4}-\d\d-\d\d\.png$/)
})
