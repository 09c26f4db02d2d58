import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive, bringProject, invite } from './support/people'
import { expect, test } from './support/test'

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
  // A reminder that fell due while no page was open.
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

test('whoever is invited hears of it by mail and on any page, and later of the removal', async ({
  browser,
  baseURL,
}) => {
  const { page: mira } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  await ivo.goto('/calendar')
  await mira.goto(`${await bringProject(mira)}?tab=gear-list`)
  await invite(mira, email)

  const findMail = async () => {
    const mails: { to: string; subject: string }[] = JSON.parse(
      await (await fetch(new URL('/api/mails', baseURL))).text(),
    )
    return mails.find(({ to, subject }) => to === email && subject.includes('Kaltes Ufer'))?.subject
  }
  await expect.poll(findMail).toContain('invited you to')

  await ivo.getByRole('button', { name: 'Notifications, 1 unread' }).click()
  await ivo.getByRole('button', { name: /Invitation to collaborate/ }).click()
  await ivo.getByRole('button', { name: 'Accept' }).first().click()
  await expect(ivo).toHaveURL(/\/project\//)
  await ivo.goto('/calendar')

  await mira.getByRole('button', { name: 'Share', exact: true }).click()
  const people = mira.locator('.share-people')
  await expect(people).toContainText(email)
  await expect(people).not.toContainText('Invited, open until')
  await mira.getByRole('button', { name: `${email}: Editor` }).click()
  await mira.getByRole('menuitem', { name: 'Remove' }).click()
  await mira.getByRole('menuitem', { name: 'Remove?' }).click()
  await ivo.getByRole('button', { name: 'Notifications, 1 unread' }).click()
  await expect(ivo.getByText('"Kaltes Ufer" is no longer shared with you')).toBeVisible()
})
