/*
 * Measures the server with accounts from its very first start to its work under load. It is
 * started twice on the same folder: first while that is still empty, so that the database has to
 * be made, then again with the database in place. The second start signs up one account, whose
 * session serves the reads of a row and the calendar feed. The parts run in order, as each needs
 * the key, the account or the quiet left by the one before.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { address, ask, timed, withServer } from './support/accountServer'
import { sendProjects } from './support/sendProjects'
import { type Figure, median } from './support/serve'

const email = 'ada@example.org'
const password = 'a good long password'
/**
 * Keeps its session in memory alone and doesn't renew it, so each client stands for a separate
 * device and no timer runs on beside the measurements.
 */
const createDevice = (key: string) =>
  createClient(address, key, {
    auth: { persistSession: false, autoRefreshToken: false },
    realtime: { transport: class {} as never }, // Node.js 20 has none of its own, and nothing is followed here.
  })

/**
 * Confirms the account as its owner would, with the token from the first mail that the server
 * lists. After this, signing in with the password can be measured.
 */
async function signUp(key: string) {
  const { data } = await createDevice(key).auth.signUp({ email, password })
  const [mail] = (await (await fetch(`${address}/api/mails`)).json()) as { text: string }[]
  const token_hash = /token_hash=([\w-]+)/.exec(mail?.text ?? '')?.[1] ?? ''
  const proof = { token_hash, type: 'signup' as const, sign_ups: [data.user?.id] }
  await createDevice(key).auth.verifyOtp(proof)
}

/** A calendar application asks for all shoots of somebody with 200 synced projects. */
async function timeFeed(device: SupabaseClient, uid: string): Promise<number> {
  const consent = { consent_type: 'cloud_sync', privacy_policy_version: '1', consent_text_hash: '' }
  await device.functions.invoke('record-consent', { body: { ...consent, consent_locale: 'en' } })
  await sendProjects(device, uid)
  // Insert and select go out as one request, which returns the new row with the token that the
  // address below needs.
  const feeds = device.from('calendar_feeds').insert({ name: 'All', user_id: uid })
  const { data: feed } = await feeds.select().single().throwOnError()
  const read = async () => (await fetch(`${address}/functions/v1/calendar-feed?token=${feed.token}`)).text()
  // This first read isn't timed. It makes sure that the feed has events, since an empty one would
  // be answered quickly and prove nothing.
  if (!(await read()).includes('VEVENT')) throw new Error('The feed is empty')
  const times: number[] = []
  for (let round = 0; round < 5; round++) times.push(await timed(read))
  return median(times)
}

/** The server with accounts and data, on its embedded database. */
export async function run(): Promise<Figure[]> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-server-'))
  const first = await withServer(dataDir, async () => {
    // Not awaited yet: the page is fetched while the server still works on its first answer.
    // Awaiting here would measure the page after the database is done.
    const answering = timed(ask)
    const page = await timed(async () => (await fetch(address)).text())
    return { page, answer: await answering }
  })
  const figures = await withServer(dataDir, async () => {
    let key = ''
    // The answer is the key for everything below, and timed returns just the duration, so the key
    // is stored from within.
    const later = await timed(async () => {
      key = await ask()
    })
    await signUp(key)
    const device = createDevice(key)
    const signIn = () => device.auth.signInWithPassword({ email, password })
    const signIns: number[] = []
    for (let round = 0; round < 5; round++) signIns.push(await timed(signIn))

    // Without the client library, whose own work would count as the server's.
    const { session } = (await signIn()).data
    const headers = { apikey: key, authorization: `Bearer ${session?.access_token}` }
    const row = `${address}/rest/v1/profiles?select=email&id=eq.${session?.user.id}`
    const readRow = async () => (await fetch(row, { headers })).text()
    // One read ahead, so that the first of its kind isn't part of the measurement.
    await readRow()
    const reads = 400
    // Eight callers read 50 times each, one read after another within a caller. The total is
    // divided by all 400 reads below: 2,000 ms would be 5 ms each.
    const reading = await timed(() =>
      Promise.all(
        Array.from({ length: 8 }, async () => {
          for (let round = 0; round < reads / 8; round++) await readRow()
        }),
      ),
    )

    const guess = async (place: number) => {
      const body = JSON.stringify({ email: `${place}@example.org`, password: 'a guess' })
      const signInAddress = `${address}/auth/v1/token?grant_type=password`
      await (await fetch(signInAddress, { method: 'POST', headers, body })).text()
    }
    // Fifty sign-ins start at once, each with another address, and run on while rows are read
    // below.
    const guesses = Promise.all(Array.from({ length: 50 }, (_, place) => guess(place)))
    let areGuessing = true
    void guesses.then(() => {
      areGuessing = false
    })
    const beside: number[] = []
    // The await in each pass lets the guesses end and clear the flag. The flag is still set at
    // first, so there is at least one time for the maximum below.
    while (areGuessing) beside.push(await timed(readRow))
    // Comes after the guesses are over, so they don't slow the feed.
    const feed = await timeFeed(device, session?.user.id ?? '')
    return [
      { name: 'a calendar feed of 200 projects', value: feed, unit: 'ms', target: 1000 },
      { name: 'the first answer after later starts', value: later, unit: 'ms', target: 1500 },
      { name: 'signing in', value: median(signIns), unit: 'ms', target: 500 },
      { name: 'one row by key, for 8 callers at once', value: reading / reads, unit: 'ms each', target: 5 },
      { name: 'a row beside 50 wrong sign-ins', value: Math.max(...beside), unit: 'ms at most', target: 100 },
    ]
  })
  // Both runs needed this folder, so it goes after the second one has ended.
  rmSync(dataDir, { recursive: true })
  return [
    { name: 'a page while the database is made', value: first.page, unit: 'ms' },
    { name: 'the very first answer', value: first.answer, unit: 'ms', target: 6000 },
    ...figures,
  ]
}
