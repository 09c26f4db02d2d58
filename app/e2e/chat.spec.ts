/*
 * Lets several people and devices use one project at the same time, and checks what each sees of
 * the others' messages, edits and memberships. An invitation has to be accepted before the chat
 * has anyone to reach, so each test begins with a project, an invite and a new member. Messages
 * then travel from one page to the other through the server, and the expectations wait for them to
 * arrive. Where a browser isn't needed, a test acts through the account's own client instead.
 */
import { randomUUID } from 'node:crypto'
import { createAccount } from './support/account'
import { accept, arrive, bringProject, invite } from './support/people'
import { expect, type Page, test } from './support/test'

/**
 * Filling the box also focuses it, so the Enter that follows goes there and sends the message.
 */
const write = async (page: Page, text: string) => {
  await page.getByRole('textbox', { name: 'Message' }).fill(text)
  await page.keyboard.press('Enter')
}
const talk = (page: Page) => page.getByRole('list', { name: 'Messages' })

test('members write to each other, hear of it on any page, and see who changed what', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two people with a browser each
  const { page: mira, email: owner } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  const address = `${await bringProject(mira)}?tab=gear-list`
  await mira.goto(address)
  await invite(mira, email)
  await accept(ivo, address)

  await mira.getByRole('button', { name: 'Chat' }).click()
  await expect(mira.getByText(`Chatting with: ${email}`)).toBeVisible()
  await write(mira, 'Morning.')
  await write(mira, 'The truck leaves at 5:40.')
  await expect(talk(mira)).toContainText('Morning.')
  await expect(talk(mira)).toContainText('The truck leaves at 5:40.')
  // Ivo hasn't opened the chat, so both messages count as unread. The badge must also show on a
  // phone's width, without cutting off the project's name.
  const unread = ivo.getByRole('button', { name: 'Chat, 2 unread' })
  await expect(unread).toBeVisible()
  await ivo.setViewportSize({ width: 390, height: 844 })
  await expect(unread).toBeVisible()
  // Text that is cut off is wider than its box, and then scrollWidth exceeds clientWidth.
  const isWhole = (name: HTMLElement) => name.scrollWidth <= name.clientWidth
  expect(await ivo.getByRole('heading', { name: 'Kaltes Ufer' }).evaluate(isWhole)).toBe(true)
  await ivo.setViewportSize({ width: 1280, height: 720 })
  await unread.click()
  await expect(talk(ivo)).toContainText('The truck leaves at 5:40.')
  await write(ivo, 'I bring the follow focus.')
  await expect(talk(mira)).toContainText('I bring the follow focus.')

  // What is sent without a network waits, and leaves by itself.
  await ivo.context().setOffline(true)
  await write(ivo, `@${owner} which ramp?`)
  await expect(ivo.getByText('Waits for a network')).toBeAttached()
  // The waiting message is shown outside the list, which holds what has been sent.
  await expect(talk(ivo)).not.toContainText('which ramp?')

  // Elsewhere it comes as a notification.
  await mira.goto('/calendar')
  await ivo.context().setOffline(false)
  await expect(talk(ivo)).toContainText('which ramp?')
  await expect(ivo.getByText('Waits for a network')).toHaveCount(0)
  await mira.getByRole('button', { name: /^Notifications, \d unread/ }).click()
  // An ordinary message that she has read in the chat doesn't turn up among the notifications,
  // where the mention does.
  await expect(mira.getByText('I bring the follow focus.')).toHaveCount(0)
  await mira.getByText(`${email} mentioned you in`).click()
  await expect(talk(mira)).toContainText('which ramp?')

  // Each sees what the other has changed, also without a network, and what stood there before.
  await ivo.goto(address)
  await ivo.waitForLoadState('networkidle') // what notes edits comes after the first screen
  await ivo.getByRole('row').filter({ hasText: 'RED KOMODO-X 6K' }).focus()
  await ivo.context().setOffline(true)
  // Typing on the focused row edits its quantity from 1 to 7, which the activity later shows as a
  // single change.
  await ivo.keyboard.press('7', { delay: 70 })
  await ivo.keyboard.press('Enter')
  await ivo.waitForTimeout(2500) // as long as an edit takes to count as finished
  await ivo.context().setOffline(false)
  await mira.goto(address.replace('gear-list', 'activity'))
  const feed = mira.getByRole('list', { name: 'Activity' })
  await expect(feed).toContainText(`${email} joined the project`)
  await expect(feed).toContainText(`${email} changed RED KOMODO-X 6K`)
  // One entry for joining and one for the edit: neither the key presses nor the time offline may
  // add more.
  await expect(feed.getByRole('listitem')).toHaveCount(2)
  await feed.getByRole('button', { name: '1 → 7' }).click()
  await expect(mira.getByRole('dialog', { name: 'RED KOMODO-X 6K, Quantity' })).toContainText('1 → 7')
  await mira.keyboard.press('Escape')
  await mira.getByRole('combobox', { name: 'Kind of change' }).click()
  await mira.getByRole('option', { name: 'Members' }).click()
  // A list with one pattern also demands exactly one item, so the change of the gear must be
  // filtered out.
  await expect(feed.getByRole('listitem')).toHaveText([/joined the project/])
})

test('a mention that is read from its mail waits in no bell, also on other devices', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: mira } = await arrive(browser, baseURL)
  const { page: phone, email } = await arrive(browser, baseURL, account)
  const address = await bringProject(mira)
  await mira.goto(address)
  await invite(mira, email)
  await accept(phone, '/')
  await mira.getByRole('button', { name: 'Chat' }).click()
  await write(mira, `@${email} which ramp?`)
  await expect(phone.getByRole('button', { name: 'Notifications, 1 unread' })).toBeVisible()

  const { page: laptop } = await arrive(browser, baseURL, account)
  // Opens the chat straight from the address, as a link in a mail does, without a visit to the
  // notifications.
  await laptop.goto(`${address}?chat`)
  await expect(talk(laptop)).toContainText('which ramp?')
  const { device } = await account
  const isRead = async () =>
    (await device.from('user_notifications').select('read').eq('archived', false)).data
  // Asks the server itself: there is exactly one notification that isn't archived, and it is
  // marked as read.
  await expect.poll(isRead).toEqual([{ read: true }])
  await phone.goto(address)
  // Without exact, the name would also match a button that reads Chat, 1 unread, and the check
  // would prove nothing.
  const nothingUnread = phone.getByRole('button', { name: 'Chat', exact: true })
  await expect(nothingUnread).toBeVisible()

  // Whoever answers on one device has read the question on all.
  await write(mira, 'And the dolly?')
  await expect(phone.getByRole('button', { name: 'Chat, 1 unread' })).toBeVisible()
  await write(laptop, 'On the truck.')
  await expect(nothingUnread).toBeVisible()
})

test('who joins is there at once, and who has left keeps their name beside what they wrote', async ({
  browser,
  baseURL,
}) => {
  const { page: mira } = await arrive(browser, baseURL)
  // This member has no browser at all and joins, writes and leaves through the client, while
  // Mira's page stays open.
  const { email, device } = await createAccount(new URL(baseURL ?? '').origin)
  const address = await bringProject(mira)
  await mira.goto(address)
  await invite(mira, email)
  await mira.getByRole('button', { name: 'Chat' }).click()
  // The chat is open before anybody joins, so the new participant must appear without a reload.
  await expect(mira.getByText('No other participants yet')).toBeVisible()

  const [invitation] = (await device.rpc('list_my_invites').throwOnError()).data
  await device.rpc('accept_invite', { invite_id: invitation.id }).throwOnError()
  await expect(mira.getByText(`Chatting with: ${email}`)).toBeVisible()
  const message = {
    id: randomUUID(),
    project_id: invitation.project_id,
    content: 'The key is with the guard.',
  }
  await device.from('project_messages').insert(message).throwOnError()
  await expect(talk(mira)).toContainText(email)

  const uid = (await device.auth.getUser()).data.user?.id
  // Removes just the membership. The message stays, and the list must still name its writer
  // although the chat has no other participants.
  await device.from('project_members').delete().eq('uid', uid).throwOnError()
  await mira.goto(`${address}?chat`)
  await expect(mira.getByText('No other participants yet')).toBeVisible()
  await expect(talk(mira)).toContainText(email)
})
