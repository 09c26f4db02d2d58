/*
 * Plays a conversation between the owner of a project and an invited viewer, and checks that what
 * one of them does reaches the other. The steps build on one another: a comment written offline
 * becomes a mention, gets an answer, is settled and outlives its item, and then a change request
 * goes the same way to an approval. Ivo's page is not loaded anew once he has accepted, so Mira's
 * answers have to reach an open page by themselves.
 */
import { accept, arrive, bringProject, invite } from './support/people'
import { expect, type Page, test } from './support/test'

/**
 * Finds the item by the text of its row. Clicks on it need exactly one match, so the project must
 * not gain a second row with this text.
 */
const komodo = (page: Page) => page.getByRole('row').filter({ hasText: 'RED KOMODO-X 6K' })
const write = async (page: Page, text: string) => {
  await page.getByRole('textbox', { name: 'Comment' }).fill(text)
  await page.keyboard.press('Enter')
}

test('a viewer comments on gear and asks for a change, and hears of the answer', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two people with a browser each
  const { page: mira, email: owner } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  const address = `${await bringProject(mira)}?tab=gear-list`
  await mira.goto(address)
  await expect(komodo(mira)).toBeVisible()
  await invite(mira, email, 'Viewer')
  await accept(ivo, address)

  // Without a network a comment waits.
  await komodo(ivo).click({ button: 'right' })
  await ivo.getByRole('menuitem', { name: 'Comments' }).click()
  await expect(ivo.getByText('Nobody has written about this')).toBeVisible()
  await ivo.context().setOffline(true)
  await write(ivo, `@${owner} the second one was scratched last time`)
  // The note has to be in the page, but need not be visible.
  await expect(ivo.getByText('Waits for a network')).toBeAttached()
  await ivo.context().setOffline(false)
  const comments = (page: Page) => page.getByRole('list', { name: 'Comments' })
  await expect(comments(ivo)).toContainText('was scratched last time')

  // Whoever is called is led to the item, answers, and settles the matter.
  await mira.goto('/calendar')
  // The single digit fits 0 to 9 unread; with 10 the name would no longer match.
  await mira.getByRole('button', { name: /^Notifications, \d unread/ }).click()
  await mira.getByText(`${email} mentioned you in`).click()
  await expect(comments(mira)).toContainText('was scratched last time')
  await write(mira, 'We get another one.')
  await expect(comments(ivo)).toContainText('We get another one.')
  // Whoever opens them and types at once writes, and settles nothing with the first space.
  await mira.keyboard.press('Escape')
  await komodo(mira)
    .getByRole('button', { name: /comment/ })
    .click()
  await expect(mira.getByRole('textbox', { name: 'Comment' })).toBeFocused()
  await mira.getByRole('button', { name: 'Mark as settled' }).click()
  await expect(ivo.getByText('1 settled')).toBeVisible()
  await mira.keyboard.press('Escape')
  // A settled thread takes the comment button off the row, though the thread itself is kept, as
  // the next part shows.
  await expect(komodo(mira).getByRole('button', { name: /comment/ })).toHaveCount(0)

  // The item goes: what was written about it can still be read.
  await komodo(mira).click({ button: 'right' })
  await mira.getByRole('menuitem', { name: 'Remove item' }).click()
  await mira.getByRole('button', { name: 'Comments on deleted items' }).click()
  await expect(mira.getByRole('dialog', { name: /RED KOMODO-X 6K/ })).toContainText('1 settled')
  await mira.keyboard.press('Escape')
  await mira.getByRole('button', { name: 'Undo' }).first().click()
  // With the item back, its comments belong to a row again, so the way to the deleted ones goes.
  await expect(mira.getByRole('button', { name: 'Comments on deleted items' })).toHaveCount(0)

  // No item is picked in this step, yet the request has to name the one that was talked about.
  await ivo.getByRole('button', { name: 'Ask for a change' }).click()
  await expect(ivo.getByText('About RED KOMODO-X 6K')).toBeVisible()
  await ivo.getByRole('textbox', { name: 'What should change?' }).fill('One more body')
  await ivo.keyboard.press('Enter')
  await expect(ivo.getByRole('region', { name: 'Waiting for an answer' })).toContainText('One more body')
  await mira.goto('/')
  await mira.getByRole('link', { name: '1 change request' }).click()
  await mira.getByRole('button', { name: 'Approve', exact: true }).click()
  await expect(mira).toHaveURL(/focus=item/) // where the change is made by hand
  await expect(ivo.getByRole('region', { name: 'Answered' })).toContainText('Approved')
  await ivo.keyboard.press('Escape')
  await ivo.getByRole('button', { name: /^Notifications, \d unread/ }).click()
  await expect(ivo.getByText(`"One more body" was approved by ${owner} in`)).toBeVisible()
})
