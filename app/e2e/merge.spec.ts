import { row, setQuantity } from './support/gearRows'
import { accept, arrive, bringProject, invite } from './support/people'
import { expect, type Page, test } from './support/test'

const notes = (page: Page) => page.getByRole('textbox', { name: 'Notes' })

test('whoever comes back from a day offline is asked only where both changed the same', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two people with a browser each
  const { page: mira } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  const address = await bringProject(mira)
  await mira.goto(`${address}?tab=general`)
  await invite(mira, email)
  // Both pages are here before the network goes.
  await accept(ivo, `${address}?tab=gear-list`)
  await expect(row(ivo, 'RED KOMODO-X 6K')).toBeVisible()
  await ivo.getByRole('tab', { name: 'General' }).click()
  await expect(notes(ivo)).toBeVisible()

  await ivo.context().setOffline(true)
  const edit = async (person: Page, text: string, quantity: number) => {
    await notes(person).fill(text)
    await person.getByRole('tab', { name: 'Gear List' }).click()
    await setQuantity(person, 'RED KOMODO-X 6K', quantity)
    await expect(row(person, 'RED KOMODO-X 6K')).toContainText(`${quantity}×`)
  }
  await edit(ivo, 'Bring two ramps.', 8)
  await edit(mira, 'The truck leaves at five.', 4)
  await expect(mira.locator('.ui-sync')).toContainText('Synced')
  await ivo.context().setOffline(false)

  const question = ivo.getByRole('dialog', { name: 'changed the same 2 values' })
  await expect(question).toBeVisible()
  await ivo.keyboard.press('Enter') // It was meant for the gear list, and answers nothing.
  await question
    .getByRole('group', { name: /^Notes/ })
    .getByRole('radio', { name: 'Keep Both' })
    .check()
  const quantity = question.getByRole('group', { name: /quantity/ })
  await quantity.getByRole('radio', { name: 'Edit Manually' }).check()
  await quantity.getByRole('textbox').fill('6')
  await ivo.keyboard.press('Enter')
  await expect(question).toHaveCount(0)

  for (const person of [ivo, mira]) {
    await expect(row(person, 'RED KOMODO-X 6K')).toContainText('6×')
    await person.getByRole('tab', { name: 'General' }).click()
    await expect(notes(person)).toHaveValue('Bring two ramps.\nThe truck leaves at five.')
  }
})
