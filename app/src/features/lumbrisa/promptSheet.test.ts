/*
 * Checks the way from a stored sheet of doubtful shape to text files, and from those files to a
 * share, a download or a mail. The first test feeds the result of normalizing straight into
 * building, since the builder expects a sheet that is already in shape. The other two replace
 * browser globals and the module that saves files, so they need neither a real device nor a
 * server.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { saveFile } from '@/shared/utils/io/saveFile'
import { sendPromptFiles, sharePromptFiles } from './promptDelivery'
import { buildPromptFiles, normalizePromptSheet } from './promptSheet'

// Vitest lifts this call above the imports, so promptDelivery receives the mocked saveFile as
// well.
vi.mock(import('@/shared/utils/io/saveFile'), () => ({ saveFile: vi.fn() }))
// Without this, the navigator and fetch of one test would still stand in the next.
afterEach(() => vi.unstubAllGlobals())

const file = { id: '1', filename: 'a.txt', title: 'A', type: 'moderation', content: 'Hello' } as const

test('a sheet of any shape becomes files with safe names', () => {
  const sheet = normalizePromptSheet({
    episode: 3,
    shootDate: '2027-03-01',
    prompts: [
      'loose',
      { id: 'a', type: 'Explainer', title: '  ', content: 'Good evening' },
      { id: 'b', type: 'explainer', title: 'Empty', content: ' ' },
      { type: 'explainer', title: '../Tide: "why"?', content: 'Because' },
    ],
  })
  // The episode was the number 3: a value that is not text becomes empty and is not converted.
  expect(sheet).toMatchObject({ directorName: '', episode: '' })
  // The loose string goes while normalizing and "b" goes while building, before the numbering, so
  // the fourth entry gets 02. "Explainer" with a capital is no exact match and becomes moderation.
  expect(buildPromptFiles(sheet)).toEqual([
    {
      id: 'a',
      filename: '2027-03-01_01_Untitled_moderation.txt',
      title: 'Untitled',
      type: 'moderation',
      content: 'Untitled\n\nGood evening\n',
    },
    expect.objectContaining({ id: '', filename: '2027-03-01_02_.._Tide_ _why__explainer.txt' }),
  ])
  expect(
    buildPromptFiles({ ...sheet, shootDate: 'soon' }, new Date('2027-04-02T10:00'))[0]?.filename,
  ).toMatch(/^2027-04-02_01/)
  expect(normalizePromptSheet(null).prompts).toHaveLength(1)
})

test('a computer saves an archive; a phone shares, unless its person closes the sheet', async () => {
  // Browsers reject with an AbortError when somebody closes the share sheet.
  const share = vi.fn().mockRejectedValue(new DOMException('', 'AbortError'))
  const device = { canShare: () => true, share }
  vi.stubGlobal('navigator', { ...device, userAgent: 'Windows' })
  expect(await sharePromptFiles([file], 'day.zip')).toBe('downloaded')
  expect(vi.mocked(saveFile).mock.lastCall?.[1]).toBe('day.zip')
  vi.stubGlobal('navigator', { ...device, userAgent: 'iPhone' })
  expect(await sharePromptFiles([file], 'day.zip')).toBe('cancelled')
})

test('a send without a captcha names none, and fails in the words of the server', async () => {
  const answer = vi.fn()
  vi.stubGlobal('fetch', (address: string | URL, init?: RequestInit) =>
    String(address).endsWith('/api/config')
      ? Response.json({ backendUrl: 'http://server', anonKey: 'anon' })
      : answer(JSON.parse(String(init?.body))),
  )
  // A body can be read only once, so each send gets a Response of its own.
  answer.mockReturnValue(new Response())
  expect(await sendPromptFiles({ files: [file] })).toEqual({ ok: true })
  expect(answer.mock.lastCall?.[0]).not.toHaveProperty('turnstileToken')
  answer.mockReturnValue(Response.json({ error: 'Too many mails.' }, { status: 429 }))
  await expect(sendPromptFiles({ files: [file] })).rejects.toThrow('Too many mails.')
  // An empty body holds no words of the server, which leaves the general message.
  answer.mockReturnValue(new Response('', { status: 500 }))
  await expect(sendPromptFiles({ files: [file] })).rejects.toThrow('send failed')
})
