import { businessDay } from '@/core/invoices'
import { readSignedPdf } from '@/core/quotes'
import {
  getLoaded,
  getRecord,
  isLoaded,
  loadRecords,
  subscribeToRecords,
  updateRecord,
  whenCaughtUp,
} from '@/core/records'
import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { type QuoteAnswerEvent, withAnswer } from '@/data/quotes/public/withAnswer'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { generateId } from '@/shared/utils/generateId'

/** No undo step: the customer has answered, whatever the seller takes back. */
const automatic = { isAutomatic: true }

interface Seen {
  /** The latest answer that this device has written down. */
  until: string
  ids: string[]
}

const nothing: Seen = { until: '1970-01-01T00:00:00Z', ids: [] }

/** Answers that were given at once may become visible in another order. */
const overlap = 60 * 60_000

/** The signed order belongs onto this device, and into its backups. What fails now is fetched with the next one. */
const keepSigned = (quote: Quote) =>
  void readSignedPdf(quote).catch((error: unknown) =>
    reportWarn({ message: 'A signed quote was not kept', error, source: 'followQuoteAnswers' }),
  )

/** Writes what customers answered into their quotes, at the start and whenever something comes in. */
export async function followQuoteAnswers(uid: string): Promise<() => void> {
  const client = await loadBackendClient()
  if (!client) return () => {}
  const settingKey = `quotes.answers.${uid}`
  /** Until then the server was asked: of an earlier last day no answer can come any more. */
  let askedOn = ''
  let endedOn = ''
  let waiting: QuoteAnswerEvent[] = []

  const write = async () => {
    if (!waiting.length || getCurrentUid() !== uid) return
    await loadRecords(customerQuotes)
    waiting = waiting.filter((event) => {
      const quote = getRecord(customerQuotes, event.quote_id)
      const answered = quote && withAnswer(quote, event)
      if (answered && answered !== quote) {
        updateRecord(customerQuotes, quote.id, () => answered, automatic)
        if (event.answer === 'accepted') keepSigned(answered)
      }
      return !answered
    })
  }
  /** Once for each day: the records change with every key that somebody types into a quote. */
  const endOld = () => {
    if (endedOn === askedOn || waiting.length || !isLoaded(customerQuotes)) return
    endedOn = askedOn
    const isOver = ({ status, validUntil }: Quote) =>
      status === 'sent' && !!validUntil && validUntil < askedOn
    for (const { id } of getLoaded(customerQuotes).filter(isOver))
      updateRecord(customerQuotes, id, { status: 'expired' }, automatic)
  }
  const ask = async () => {
    const seen = getSetting<Seen>(settingKey, nothing)
    const today = businessDay()
    const { data } = await client
      .from('quote_acceptance_events')
      .select('id, quote_id, answer, alternatives, options, decline_reason, signer_name, answered_at')
      .gt('answered_at', new Date(Date.parse(seen.until) - overlap).toISOString())
      .order('answered_at')
      .throwOnError()
    const events = data as QuoteAnswerEvent[]
    waiting = events.filter(({ id }) => !seen.ids.includes(id))
    await write()
    askedOn = today
    endOld()
    // What waits for its quote is asked for again at the next start.
    const last = events.at(-1)
    if (last && !waiting.length)
      setSetting(settingKey, { until: last.answered_at, ids: events.map(({ id }) => id) })
  }

  let running = Promise.resolve()
  const inTurn = (work: () => Promise<void>) => () => {
    running = running
      // Another device may have billed or renewed the quote since.
      .then(whenCaughtUp)
      .then(async () => {
        if (getCurrentUid() === uid) await work()
      })
      .catch((error: unknown) =>
        reportWarn({ message: 'Answers to quotes could not be read', error, source: 'followQuoteAnswers' }),
      )
  }
  // A quote that has just arrived here may have its answer already.
  const stopRecords = subscribeToRecords(
    [customerQuotes.key],
    inTurn(async () => {
      await write()
      endOld()
    }),
  )
  // A channel that opens before the socket knows the session hears nothing.
  await client.realtime.setAuth()
  const channel = client
    .channel(`quote-answers:${uid}:${generateId()}`)
    .on(
      'postgres_changes',
      { event: 'INSERT', schema: 'public', table: 'quote_acceptance_events' },
      inTurn(ask),
    )
    .subscribe((status) => {
      if (status === 'SUBSCRIBED') inTurn(ask)()
    })
  return () => {
    stopRecords()
    void client.removeChannel(channel)
  }
}
