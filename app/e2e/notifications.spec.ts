import { expect, test } from '@playwright/test'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'

test('what waits for a person waits on all their devices, until they have read it on one', async ({
  browser,
  baseURL,
}) => {
  const account = await createAccount(new URL(baseURL ?? '').origin)
  const open = async (reminders?: object[]) => {
    const context = await browser.newContext({ baseURL, viewport: { width: 390, height: 844 } })
    await account.signIn(context)
    await context.addInitScript((list) => {
      if (!list || sessionStorage.getItem('seeded')) return
      sessionStorage.setItem('seeded', 'yes')
      localStorage.setItem('kvr:reminders', JSON.stringify(list))
    }, reminders)
    const page = await context.newPage()
    await page.goto('/')
    return page
  }
  // One that fell due while no page was open.
  const date = new Date(Date.now() - 60_000).toISOString()
  const phone = await open([{ tag: 'lens', title: 'Bring the macro lens', body: 'Ada asked for it', date }])
  await expect(phone.getByRole('button', { name: 'Notifications, 1 unread' })).toBeVisible()

  const tablet = await open()
  await tablet.getByRole('button', { name: 'Notifications, 1 unread' }).click()
  const list = tablet.getByRole('dialog', { name: 'Notifications' })
  await expect(list.getByText('Bring the macro lens')).toBeVisible()
  await expectAccessible(tablet)
  await list.getByRole('button', { name: 'Mark all read' }).click()
  await expect(list.getByRole('heading', { name: 'Earlier' })).toBeVisible()

  await expect(async () => {
    await phone.reload()
    await expect(phone.getByRole('button', { name: 'Notifications', exact: true })).toBeVisible({
      timeout: 8000,
    })
  }).toPass()
})
