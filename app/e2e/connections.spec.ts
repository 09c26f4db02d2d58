/*
 * Checks what two accounts see of each other once they are connected, and that the picture of a
 * contact is turned and uploaded. The first two tests share `connect`, in which one person asks
 * and the other accepts; afterwards a page is loaded again where it has to show what the other
 * person did. An absence stays hidden until it is shared and disappears with the connection, while
 * a project planned together makes the colleague a suggestion for the next one.
 */
import { randomUUID } from 'node:crypto'
import { expectAccessible } from './support/expectAccessible'
import { accept, arrive, invite } from './support/people'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

/**
 * Follows whatever `arrive` returns, so the two cannot drift apart.
 */
type Person = Awaited<ReturnType<typeof arrive>>

/**
 * Ends with the click on Accept and does not wait for its outcome, so callers have to check that
 * themselves. Mira's page still shows the state from before and needs a new load.
 */
async function connect(mira: Person, ivo: Person) {
  for (const { page } of [mira, ivo]) await page.goto('/contacts?tab=crew')
  await mira.page.getByLabel('Connect with somebody by email').fill(ivo.email)
  await mira.page.getByRole('button', { name: 'Ask', exact: true }).click()
  // Waits until the question is shown as asked; a reload on the other side before that might find
  // nothing.
  await expect(mira.page.locator('.crew-connections li')).toContainText('Asked')

  await ivo.page.reload()
  await expect(ivo.page.getByRole('button', { name: 'Notifications, 1 unread' })).toBeVisible()
  // This name is what Mira later sees in her list. She enters none herself, so Ivo's board is
  // searched for her email.
  await ivo.page.getByLabel('Your name').fill('Ivo Brandt')
  await ivo.page.getByRole('button', { name: 'Accept' }).click()
}

test('somebody shows a colleague when they are away, until the connection ends', async ({
  browser,
  baseURL,
}) => {
  const mira = await arrive(browser, baseURL)
  const ivo = await arrive(browser, baseURL)
  await connect(mira, ivo)
  const row = ivo.page.locator('.crew-board').getByRole('row').filter({ hasText: mira.email })
  await expect(row).toContainText('connected')

  await mira.page.reload()
  await expect(mira.page.locator('.crew-connections li')).toContainText('Ivo Brandt')
  await mira.page.getByRole('button', { name: 'My Availability' }).click()
  const dialog = mira.page.getByRole('dialog')
  // The Swedish locale writes dates as 2026-03-05, the form a date field takes. It is worked out
  // in the page, so that today is the browser's day and not that of the test runner.
  const today = await mira.page.evaluate(() => new Date().toLocaleDateString('sv'))
  await dialog.getByLabel('Away from').fill(today)
  await dialog.getByLabel('Reason').fill('Holiday')
  await expectAccessible(mira.page)
  await dialog.getByRole('button', { name: 'Add' }).click()
  await expect(dialog.getByRole('listitem')).toContainText('Holiday')
  await dialog.getByRole('button', { name: 'Done' }).click()
  await ivo.page.reload()
  await expect(row).toBeVisible()
  // Connected alone is not enough: without her consent the absence must not show. The row is
  // awaited first, as an empty page would have none either.
  await expect(row.locator('[data-status="unavailable"]')).toHaveCount(0)

  await mira.page.getByText('Sees when I am away').click()
  // The consent may take a moment to arrive, and one reload could come too early. So reload and
  // check are repeated together, with a short wait inside to leave time for another round.
  await expect(async () => {
    await ivo.page.reload()
    await expect(row.getByTitle(/Away – Holiday$/)).toBeVisible({ timeout: 3000 })
  }).toPass()
  await expectAccessible(ivo.page)

  await ivo.page.getByRole('button', { name: /^End the connection/ }).click()
  await ivo.page.getByRole('button', { name: 'End', exact: true }).click()
  await expect(ivo.page.locator('.crew-connections li')).toHaveCount(0)
  await ivo.page.reload()
  // Shows that the page has loaded; before that, a count of zero would prove nothing.
  await expect(ivo.page.getByRole('heading', { name: 'Connections' })).toBeVisible()
  await expect(ivo.page.locator('[data-status="unavailable"]')).toHaveCount(0)
})

test('whoever plans a project with somebody is offered for the next one, with the number of both', async ({
  browser,
  baseURL,
}) => {
  const mira = await arrive(browser, baseURL)
  const ivo = await arrive(browser, baseURL)
  const projects = ['Kaltes Ufer', 'Volta'].map((name) => {
    const id = randomUUID()
    return { id, slug: id, name, categories: [], temporaryGear: [] }
  })
  await seedState(mira.page, { projects })
  await connect(mira, ivo)
  // A mapped array has no fixed length for TypeScript; the cast holds because exactly two names
  // are listed above.
  const [shared, next] = projects.map(({ id }) => `/project/${id}?tab=gear-list`) as [string, string]
  await mira.page.goto(shared)
  await invite(mira.page, ivo.email)
  await accept(ivo.page, shared)
  await mira.page.goto(next)
  await mira.page.getByRole('button', { name: 'Share', exact: true }).click()
  // The first project is shared with him and this one is not, so the number is 1.
  await expect(mira.page.getByRole('button', { name: /Ivo Brandt/ })).toContainText('1 project')
})

test('a contact gets a picture, which then lies with the account', async ({ browser, baseURL }) => {
  const { page } = await arrive(browser, baseURL)
  await page.goto('/contacts')
  await page.getByRole('button', { name: 'New contact' }).first().click()
  const dialog = page.getByRole('dialog', { name: 'New contact' })
  await dialog.getByRole('textbox', { name: 'Name', exact: true }).fill('Ida Falk')
  // Draws a picture of 40 by 30 whose left half is black and whose right half stays transparent.
  // The split cuts off the head of the data URL and leaves the base64 part.
  const picture = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 40, height: 30 })
    canvas.getContext('2d')?.fillRect(0, 0, 20, 30)
    return canvas.toDataURL('image/png').split(',')[1] ?? ''
  })
  await dialog.locator('input[type=file]').setInputFiles({
    name: 'ida.png',
    mimeType: 'image/png',
    buffer: Buffer.from(picture, 'base64'),
  })
  await page.getByRole('button', { name: 'Turn' }).click()
  // Listens before the picture is used, and is awaited after saving, so the upload may happen at
  // either moment.
  const sent = page.waitForResponse(
    (response) => response.url().includes('/contact-pictures/') && response.request().method() === 'POST',
  )
  await page.getByRole('button', { name: 'Use picture' }).click()
  await expect(dialog.locator('img')).toBeVisible()
  // What was black at the left is at the top.
  const inkAt = (x: number, y: number) =>
    dialog.locator('img').evaluate(
      async (image: HTMLImageElement, [x, y]) => {
        // An image that is not decoded yet would draw nothing. It is then shrunk to 10 by 10, and
        // the fourth value of a pixel, its opacity, tells ink from empty ground.
        await image.decode()
        const canvas = Object.assign(document.createElement('canvas'), { width: 10, height: 10 })
        const context = canvas.getContext('2d')
        context?.drawImage(image, 0, 0, 10, 10)
        return context?.getImageData(x, y, 1, 1).data[3]
      },
      [x, y] as const,
    )
  // After the turn, (8, 2) at the top right is black and (2, 8) at the bottom left is empty.
  // Unturned, it would be the other way round, 0 and 255.
  expect([await inkAt(8, 2), await inkAt(2, 8)]).toEqual([255, 0])
  await dialog.getByRole('button', { name: 'Save' }).click()
  expect((await sent).ok()).toBe(true)
  // This device has it already, and shows it without a network too.
  await expect(page.locator('aside.panel img')).toBeVisible()
})
