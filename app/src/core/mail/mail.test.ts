/*
 * Runs mails through the real queue with a faked backend, account and sent hook: sendMail keeps
 * them, drainMails sends them, and listEmails shows what still waits. The setup empties the queue
 * before each test, because a mail left waiting would otherwise reach the next one. The tests
 * follow a mail through a crash after its sending, through failures of the server and the network,
 * and through the refusals that come before it is kept.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { consentMirror, getCurrentUid } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { listEmails } from '@/data/mail/services/emailQueue'
import { discardMail, drainMails, type NewMail, readMailFiles, retryMail, sendMail } from '.'

vi.mock('@/data/backendClient')
vi.mock(import('@/data/auth'), async (original) => ({ ...(await original()), getCurrentUid: vi.fn() }))

const invoke = vi.fn()
const upload = vi.fn()
const noteSent = vi.fn()
const kinds = {
  invoice: { noteSent, isObsolete: ({ documentId }: { documentId: string }) => documentId === 'gone' },
}

beforeEach(async () => {
  vi.resetAllMocks()
  vi.stubGlobal('navigator', { onLine: true })
  vi.mocked(getCurrentUid).mockReturnValue('ada')
  consentMirror.set({ uid: 'ada', status: 'granted' })
  upload.mockResolvedValue({ error: null })
  // The message id repeats the client token, so a test can tell which mail was answered.
  invoke.mockImplementation((_, { body }) => ({ data: { messageId: `<${body.clientToken}>` }, error: null }))
  vi.mocked(needBackendClient).mockResolvedValue({
    functions: { invoke },
    storage: { from: () => ({ upload }) },
  } as never)
  for (const { tempId } of await listEmails()) await discardMail(tempId)
})

const mail: NewMail = {
  type: 'invoice',
  documentId: 're-7',
  to: ['a@example.org'],
  subject: 'RE-7',
  text: 'Hello',
}
const file = new File(['%PDF-1.7'], 'RE-7.pdf', { type: 'application/pdf' })
const waiting = async () => (await listEmails()).map(({ documentId }) => documentId)

it('keeps a mail with its files until its record knows that it has left', async () => {
  const tempId = await sendMail({ ...mail, files: [file] })
  // The same words and recipients within a minute give back the id of the waiting mail.
  expect(await sendMail({ ...mail, files: [file] }), 'pressed twice').toBe(tempId)
  expect(await (await readMailFiles(tempId))[0]?.text()).toBe('%PDF-1.7')
  // The page dies between the answer and its note.
  noteSent.mockRejectedValueOnce(new Error('closed'))
  await drainMails('ada', kinds)
  expect(await waiting()).toEqual(['re-7'])
  // Clears the failure and the time of the next try, so that the next drain takes the mail at
  // once.
  await retryMail(tempId)
  // The file is there from the first try, and this answer must not stop the mail.
  upload.mockResolvedValue({ error: { message: 'The resource already exists', status: 409 } })
  await drainMails('ada', kinds)
  expect(await waiting()).toEqual([])
  expect(invoke.mock.calls.map(([, { body }]) => body.clientToken)).toEqual([tempId, tempId])
  expect(noteSent).toHaveBeenLastCalledWith(expect.objectContaining({ tempId }), `<${tempId}>`)
})

it('waits without a network, goes past a mail that fails, and sends none of another account or document', async () => {
  for (const documentId of ['gone', 'one', 'two', 'three']) {
    await sendMail({ ...mail, documentId })
    await new Promise((resolve) => setTimeout(resolve, 2)) // Their order is that of their milliseconds.
  }
  // 'gone' is dropped before any request, so 'one' gets the broken answer and counts a try. 'two'
  // meets the lost network, which counts none and ends the pass: 'three' would otherwise have left
  // with the default answer.
  invoke
    .mockRejectedValueOnce(new Error('not an answer'))
    .mockResolvedValueOnce({ data: null, error: new TypeError('Failed to fetch') })
  await drainMails('bea', kinds)
  expect(await waiting()).toHaveLength(4)
  await drainMails('ada', kinds)
  expect(await waiting()).toEqual(['one', 'two', 'three'])
  expect((await listEmails()).map(({ tries }) => tries)).toEqual([1, 0, 0])
  // 'two' and 'three' leave now, while 'one' is held back after its failure.
  await drainMails('ada', kinds)
  expect(await waiting()).toEqual(['one'])
})

it('refuses what could never leave', async () => {
  const cases: [Partial<NewMail>, string][] = [
    [{ to: [] }, 'recipients'],
    [{ cc: ['nobody'] }, 'recipients'],
    [{ text: ' ' }, 'words'],
    [{ replyTo: 'x' }, 'reply-to'],
  ]
  for (const [change, code] of cases)
    await expect(sendMail({ ...mail, ...change })).rejects.toMatchObject({ code })
  consentMirror.set({ uid: 'ada', status: 'withdrawn' })
  await expect(sendMail(mail)).rejects.toMatchObject({ code: 'no-consent' })
  expect(await waiting()).toEqual([])
})
