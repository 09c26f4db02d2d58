import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { emailIdempotencyKey } from '@/data/mail'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import type { CrewMember } from '@/types'
import { MailSheetDialog } from './MailSheetDialog'
import { daysCalledFor, whoWasCalled } from './whoWasCalled'

const { sendMail } = vi.hoisted(() => ({ sendMail: vi.fn() }))
vi.mock('@/core/mail', () => ({ sendMail, useMailWay: () => 'server' }))

const published = { url: 'https://a/b.pdf', folder: 'a', fileName: 'b.pdf', facts: '' }
const people = ['tilda@example.org', 'knut@example', 'jo@example.org'].map(
  (email) => ({ id: email, name: email, email }) as CrewMember,
)

const updateProfile = vi.fn()
const auth = { user: { email: 'jana-5c3@example.org' }, actions: { updateProfile } }
const wrapper = ({ children }: { children: ReactNode }) => (
  <appContexts.auth value={{ auth } as unknown as AuthSlice}>{children}</appContexts.auth>
)

const open = (at: string, more: Partial<CallSheet['published']> = {}, crew = people) =>
  render(
    <MailSheetDialog
      sheet={{ id: 'sheet', published: { ...published, at, ...more } }}
      subject="Day 2"
      people={crew}
      everybody={people}
      makePaper={async () => new File(['%PDF'], 'sheet.pdf')}
      onClose={() => {}}
    />,
    { wrapper },
  )

beforeEach(() => {
  updateProfile.mockReset().mockResolvedValue(undefined)
  sendMail.mockReset().mockImplementation(async ({ to: [email] }) => {
    if (!email.endsWith('.org')) throw new Error('recipients')
    return email
  })
})

it('reaches everybody else when one address is mistyped, and leaves that person ticked', async () => {
  open('2026-02-18T20:00:00Z')
  fireEvent.click(screen.getByRole('button', { name: 'Send 3 mails' }))
  await screen.findByText(/Those who are still ticked got no mail/)
  const ticked = screen.getAllByRole<HTMLInputElement>('checkbox').map(({ checked }) => checked)
  expect(ticked).toEqual([false, true, false])
})

it('writes once to a person who stands in the crew twice, and not again to who has the sheet', async () => {
  const crew = ['Tilda@example.org', 'tilda@example.org ', 'Tilda <tilda@example.org>', 'Jo@example.org'].map(
    (email) => ({ id: email, name: email, email }) as CrewMember,
  )
  open('2026-02-18T20:00:00Z', { mailedTo: ['jo@example.org'] }, crew)
  fireEvent.click(screen.getByRole('button', { name: 'Send 1 mail' }))
  await waitFor(() => expect(sendMail).toHaveBeenCalled())
  expect(sendMail.mock.calls.map(([{ to }]) => to)).toEqual([['Tilda@example.org']])
})

it('asks whose name the crew reads where only an address is known, also while the account can’t be reached', async () => {
  updateProfile.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  open('2026-02-18T20:00:00Z')
  fireEvent.change(screen.getByLabelText('Your name'), { target: { value: 'Jana Kühn' } })
  fireEvent.click(screen.getByRole('button', { name: 'Send 3 mails' }))
  await waitFor(() => expect(sendMail).toHaveBeenCalledTimes(3))
  expect(sendMail.mock.lastCall?.[0]).toMatchObject({ senderName: 'Jana Kühn' })
  expect(updateProfile).toHaveBeenCalledExactlyOnceWith({ displayName: 'Jana Kühn' })
})

it('writes to the address alone where somebody has pasted it with a name', async () => {
  open('2026-02-18T20:00:00Z', {}, [{ id: 'k', name: 'Knut', email: 'Knut Rademaker <knut@example.org>' }])
  fireEvent.click(screen.getByRole('button', { name: 'Send 1 mail' }))
  await waitFor(() => expect(sendMail).toHaveBeenCalled())
  expect(sendMail.mock.lastCall?.[0]).toMatchObject({ to: ['knut@example.org'] })
})

it('sends a sheet that was published again as a mail of its own, though its words are the same', async () => {
  const keys = new Set<string>()
  for (const at of ['2026-02-18T20:00:00Z', '2026-02-18T20:00:30Z']) {
    const { unmount } = open(at)
    fireEvent.click(screen.getByRole('button', { name: 'Send 3 mails' }))
    await waitFor(() => expect(sendMail).toHaveBeenCalled())
    const [{ documentId, to, stage }] = sendMail.mock.calls[0] ?? []
    keys.add(await emailIdempotencyKey(documentId, to, stage))
    sendMail.mockClear()
    unmount()
  }
  expect(keys.size).toBe(2)
})

it('writes once also to those who have an older sheet and no longer work that day', async () => {
  const [tilda, knut, jo] = people as [CrewMember, CrewMember, CrewMember]
  const first = { ...published, at: '', mailedTo: [tilda.id, jo.id] }
  const unsent = { ...first, mailedTo: [], ...whoWasCalled(first, [tilda, knut, jo]) }
  const moved = whoWasCalled(unsent, [tilda, knut])
  open('2026-02-18T20:00:00Z', moved, [tilda])
  expect(screen.getByRole('checkbox', { name: 'jo@example.org no longer there' })).toBeChecked()
  fireEvent.click(screen.getByRole('button', { name: 'Send 2 mails' }))
  await waitFor(() => expect(sendMail).toHaveBeenCalledTimes(2))
  const told = { ...first, ...moved, mailedTo: [tilda.id, jo.id] }
  expect(whoWasCalled(told, [tilda])).toEqual({ called: [tilda.id], calledOff: [] })
})

it('writes to somebody who was taken off before a mail that had waited brought them the older sheet', () => {
  open('2026-02-18T20:00:00Z', { called: ['jo@example.org'] }, people.slice(0, 1))
  expect(screen.getByRole('checkbox', { name: 'jo@example.org no longer there' })).toBeChecked()
})

it('says what is new to those who have an older sheet: a second one like it is taken for a copy', async () => {
  const [tilda, , jo] = people as [CrewMember, CrewMember, CrewMember]
  const first = { ...published, at: '', facts: '[["2026-02-17","slip"],"permit.pdf"]' }
  const again = (before: CallSheet['published'], at: string) => ({
    ...first,
    at,
    facts: '[["2026-02-18","slip"]]',
    ...whoWasCalled(before, [tilda]),
    calledFor: daysCalledFor(before),
  })
  const mailed = { ...first, mailedTo: [tilda.id, jo.id] }
  const moved = again(mailed, '2026-02-18T20:00:00Z')
  const told = again({ ...moved, mailedTo: [tilda.id, jo.id] }, '2026-02-18T21:00:00Z')
  const textsOf = async (note: NonNullable<CallSheet['published']>) => {
    sendMail.mockClear()
    const { unmount } = render(
      <MailSheetDialog
        sheet={{ id: 'sheet', date: '2026-02-18', published: note }}
        subject="Day 2"
        people={[tilda]}
        everybody={people}
        makePaper={async () => new File(['%PDF'], 'sheet.pdf')}
        onClose={() => {}}
      />,
      { wrapper },
    )
    fireEvent.click(screen.getByRole('button', { name: /^Send/ }))
    await waitFor(() => expect(sendMail).toHaveBeenCalledTimes(screen.getAllByRole('checkbox').length))
    unmount()
    return Object.fromEntries(sendMail.mock.calls.map(([{ to, text }]) => [to[0], text.split('\n\nThe')[0]]))
  }
  const move = 'This call sheet was for Tue 17 Feb. It is now for Wed 18 Feb.'
  expect(await textsOf(first)).toEqual({ [tilda.id]: 'Here is the call sheet.' })
  const heard = { [tilda.id]: move, [jo.id]: `You are no longer on this call sheet.\n\n${move}` }
  expect(await textsOf(moved)).toEqual(heard)
  expect(await textsOf(again(moved, ''))).toEqual(heard) // Nobody was written to in between.
  expect(await textsOf(told)).toEqual({ [tilda.id]: 'The call sheet has changed. This one counts.' })
})
