import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

interface Mail {
  to: string
  text: string
}

test('a stranger asks for gear on its public page, gets a price by mail and takes it', async ({
  browser,
  baseURL,
  page: stranger,
}) => {
  test.slow() // two people
  const origin = new URL(baseURL ?? '').origin
  const { page: owner } = await arrive(browser, baseURL)
  await seedState(owner, {
    version: 253,
    ownedGear: [{ id: 'lens', label: 'Velden 50', quantity: 2, list_price_per_day: 90 }],
  })
  await owner.goto('/owned-gear')
  await owner.getByRole('button', { name: 'More actions' }).first().click()
  await owner.getByRole('menuitem', { name: 'Share my gear' }).click()
  await owner.getByRole('dialog').getByLabel('Your name').fill('Ida Holm')
  await owner.getByRole('dialog').getByRole('switch', { name: 'Public link' }).click()
  const address = await owner
    .getByRole('dialog')
    .getByRole('link', { name: /\/rh\// })
    .getAttribute('href')

  await stranger.goto(address ?? '')
  await expect(stranger.getByRole('heading', { name: 'Ida Holm' })).toBeVisible()
  await stranger.getByRole('button', { name: 'Add Velden 50' }).click()
  await stranger.getByRole('button', { name: /^Request/ }).click()
  const form = stranger.getByRole('dialog')
  await form.getByLabel('Name').fill('Jorid Petersen')
  await form.getByLabel('Email').fill('jorid.asks@example.org')
  await form.getByLabel('Project').fill('Sturmtief')
  await form.getByLabel('First shoot day').fill('2027-03-02')
  await form.getByLabel('Last shoot day').fill('2027-03-04')
  await form.getByRole('button', { name: 'Send request' }).click()
  await expect(stranger.getByText(/^Request sent to/)).toBeVisible()

  await owner.goto('/subrentals?request=all')
  await owner
    .getByRole('dialog')
    .getByRole('button', { name: /^Sturmtief/ })
    .click()
  await owner.getByRole('button', { name: 'Send quote' }).click()
  const quote = owner.getByRole('dialog', { name: 'Send quote' })
  await expect(quote).toContainText('270')
  await quote.getByRole('button', { name: 'Send quote' }).click()

  const linkInMail = async () => {
    const mails = (await (await fetch(`${origin}/api/mails`)).json()) as Mail[]
    return mails.flatMap(({ to, text }) =>
      to === 'jorid.asks@example.org' ? (/http\S+\/gq\/\S+/.exec(text)?.[0] ?? []) : [],
    )[0]
  }
  await expect.poll(linkInMail, { timeout: 30_000 }).toBeTruthy()
  await stranger.goto((await linkInMail()) ?? '')
  await expect(stranger.getByText('Velden 50')).toBeVisible()
  await expectAccessible(stranger)
  await stranger.getByRole('button', { name: 'Accept quote' }).click()
  await stranger.getByRole('alertdialog').getByRole('button', { name: 'Accept quote' }).click()
  await expect(stranger.getByText('You have accepted this quote')).toBeVisible()

  await owner.goto('/subrentals')
  await expect(owner.getByRole('grid').getByRole('row', { name: /Jorid Petersen/ })).toHaveCount(1)
  await owner
    .getByRole('grid')
    .getByRole('row', { name: /Jorid Petersen/ })
    .click()
  await expect(owner.locator('.subrental-price')).toContainText('270.00')

  const status = owner.locator('.subrental-detail').getByRole('button', { name: /^Status/ })
  await status.click()
  await owner.getByRole('menuitemcheckbox', { name: 'Canceled' }).click()
  await owner.getByRole('dialog').getByRole('button', { name: 'Cancel request' }).click()
  await expect(status).toHaveAccessibleName('Status: Canceled')
  await status.click()
  await owner.getByRole('menuitemcheckbox', { name: 'Accepted' }).click()
  await expect(
    owner.getByRole('note').filter({ hasText: 'Tell whoever asked that you accept it again.' }),
  ).toBeVisible()
})
