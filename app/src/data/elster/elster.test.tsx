/*
 * Drives filing from `fileReturn` down to the function calls, with only the backend client
 * replaced. `invoke` plays the server's functions and `insert` the table of filings, so a test
 * queues answers and then looks at what was sent and what stayed in `localStorage`. That storage
 * carries the state from one call to the next, which is why it is emptied before each test.
 */
import { FunctionsFetchError, FunctionsHttpError } from '@supabase/supabase-js'
import { beforeEach, expect, it, vi } from 'vitest'
import { needBackendClient } from '@/data/backendClient'
import { readCertificateAsBase64 } from './readCertificateAsBase64'
import { submitElsterFiling, submitTestElsterFiling, validateElsterXml } from './services/elsterFunctions'
import { askWhatBecameOf, fileReturn, findLastFiling, isFilingUnclear } from './services/fileReturn'

vi.mock('@/data/backendClient')

/**
 * Builds a new Response for each use, since a body can be read only once.
 */
const refusal = (status: number, code: string) => ({
  data: null,
  error: new FunctionsHttpError(Response.json({ code, message: code }, { status })),
})
/**
 * No HTTP answer at all, so the error ends up without a code and the filing stays open.
 */
const lost = { data: null, error: new FunctionsFetchError(new Error('gone')) }
const sent = { data: { sent: true, returnCode: 0, transferTicket: 'et1' }, error: null }

const invoke = vi.fn()
const insert = vi.fn()
beforeEach(() => {
  localStorage.clear()
  invoke.mockReset()
  insert.mockReset().mockResolvedValue({ error: null })
  // Only `insert` exists on the table here: a path that reaches the select in `findTaxFiling`
  // would fail.
  vi.mocked(needBackendClient).mockResolvedValue({
    functions: { invoke },
    from: () => ({ insert }),
  } as never)
})

const subject = { filingType: 'UStVA', period: '2026-Q1', companyId: null } as const
const secrets = { certBase64: 'Zertifikat', pin: '4711' }
const file = { xml: '<Elster/>', datenartVersion: 'UStVA_2026' }
const send = () => fileReturn('ada', subject, file, secrets)

it('sends nothing again until it is clear what became of a lost answer', async () => {
  invoke.mockResolvedValueOnce(lost)
  await expect(send()).rejects.toThrow()
  expect(isFilingUnclear('ada', subject)).toBe(true)
  expect(JSON.stringify(localStorage)).not.toMatch(/Zertifikat|4711/)
  // The stored entry has no `filed` part, so `storeRow` answers false and the second try stops
  // before `invoke`; the count below stays at 1.
  await expect(send()).rejects.toMatchObject({ code: 'filing_unclear' })
  expect(invoke).toHaveBeenCalledTimes(1)

  // Neither an expired session nor a server without its service says anything about the filing.
  for (const answer of [refusal(401, 'no_authorization'), refusal(501, ''), refusal(504, 'filing_unclear')]) {
    // In `fileReturn` the code no_authorization would drop the entry. Here it refuses only the
    // question, so the entry has to stay.
    invoke.mockResolvedValueOnce(answer)
    await expect(askWhatBecameOf('ada', subject)).rejects.toThrow()
  }
  expect(isFilingUnclear('ada', subject)).toBe(true)

  invoke.mockResolvedValueOnce(sent)
  expect(await askWhatBecameOf('ada', subject)).toMatchObject({ sent: true, transferTicket: 'et1' })
  const first = invoke.mock.calls[0]
  const last = invoke.mock.calls.at(-1)
  // The question carries the first call's token and nothing else: without a certificate it can't
  // file by itself.
  expect(last?.[1].body).toEqual({ token: first?.[1].body.token })
  expect(insert).toHaveBeenCalledWith(expect.objectContaining({ status: 'sent', transfer_ticket: 'et1' }))
  expect(localStorage).toHaveLength(0)
})

it('sends again what never arrived, or was refused', async () => {
  invoke.mockResolvedValueOnce(lost)
  await expect(send()).rejects.toThrow()
  // Code not_filed is the one refusal that clears the entry while asking, which lets the next
  // `send` through.
  invoke.mockResolvedValueOnce(refusal(409, 'not_filed'))
  expect(await askWhatBecameOf('ada', subject)).toBeNull()
  invoke.mockResolvedValueOnce({ data: { sent: false, errorText: 'PIN' }, error: null })
  expect(await send()).toMatchObject({ sent: false, message: 'PIN' })
  invoke.mockResolvedValueOnce(sent)
  expect(await send()).toMatchObject({ sent: true })
})

it('keeps the ticket until its row is stored', async () => {
  invoke.mockResolvedValue(sent)
  // Filing succeeds but its row fails, so the entry stays, now with its answer. It is no longer
  // unclear, yet it blocks the next filing until the row is stored.
  insert.mockResolvedValue({ error: { code: '500', message: 'full' } })
  expect(await send()).toMatchObject({ sent: true })
  expect(isFilingUnclear('ada', subject)).toBe(false)
  expect(await findLastFiling('ada', subject)).toMatchObject({ ticket: 'et1' })
  await expect(send()).rejects.toThrow()
  expect(invoke).toHaveBeenCalledTimes(1)
  insert.mockResolvedValue({ error: null })
  // Stores the waiting row first, then files anew and stores that row too.
  await send()
  expect(insert).toHaveBeenLastCalledWith(expect.objectContaining({ transfer_ticket: 'et1' }))
  expect(localStorage).toHaveLength(0)
})

it('reads what the server answers', async () => {
  invoke.mockResolvedValueOnce(refusal(501, ''))
  expect(await validateElsterXml(file)).toMatchObject({ available: false, valid: false })
  // A return code as text isn't taken for a number: '0' becomes null.
  invoke.mockResolvedValueOnce({ data: { sent: true, returnCode: '0' }, error: null })
  expect(await submitTestElsterFiling({ ...file, certKey: null })).toEqual({
    available: true,
    sent: true,
    returnCode: null,
    transferTicket: null,
    serverResponse: '',
    message: '',
  })
  // The check throws at once instead of rejecting, hence the function around the call.
  expect(() => submitElsterFiling({ ...file, certBase64: 'A', pin: '', token: 't' })).toThrow(
    'submitElsterFiling: pin is required',
  )
})

it('reads a certificate in slices as it would in one piece', async () => {
  // 70,000 bytes make slices of 32,768, 32,768 and 4,464. The pattern repeats every 251 bytes, so
  // each slice starts at another value and a swapped one would show.
  const bytes = Uint8Array.from({ length: 70_000 }, (_, index) => index % 251)
  expect(await readCertificateAsBase64(new Blob([bytes]))).toBe(Buffer.from(bytes).toString('base64'))
  await expect(readCertificateAsBase64(new Blob([]))).rejects.toThrow('the certificate file is empty')
  await expect(readCertificateAsBase64(null)).rejects.toThrow('a certificate file is required')
})
