/*
 * Lets 100 people sign in to a real server within a minute, while a visitor keeps fetching its
 * start page. The accounts are made and confirmed beforehand, outside the measurement. The visitor
 * runs beside the sign-ins, shares a flag with them, and also samples the memory of the server.
 * The figures are the worst values seen, not medians, because a single long wait is what somebody
 * would notice.
 */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { address, ask, timed, withServer } from './support/accountServer'
import type { Figure } from './support/serve'

const people = 100
const minute = 60_000
const password = 'a good long password'
const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** What a process and those that it started take, in megabytes; 0 where the system has no such list. */
function sizeWithChildren(processId: number): number {
  try {
    const list = execFileSync('ps', ['-eo', 'pid=,ppid=,rss='], { encoding: 'utf8' })
    const rows = list
      .trim()
      .split('\n')
      .map((line) => line.trim().split(/\s+/).map(Number))
    // Takes the process and its direct children; what those children start themselves is not
    // counted. The size comes in kilobytes and is divided by 1,000.
    const own = rows.filter(([id, parent]) => id === processId || parent === processId)
    return own.reduce((sum, [, , size = 0]) => sum + size / 1000, 0)
  } catch {
    return 0
  }
}

/** Asks as the proxy would for somebody at this address in the network. */
async function send(key: string, place: number, path: string, body: object): Promise<Response> {
  // Each place gets a network address of its own, so the requests do not all seem to come from one
  // visitor. The last two numbers are the high and the low byte of the place: 99 becomes 0 and 99,
  // 300 would become 1 and 44.
  return fetch(`${address}/auth/v1/${path}`, {
    method: 'POST',
    headers: { apikey: key, 'x-forwarded-for': `10.0.${place >> 8}.${place & 255}` },
    body: JSON.stringify(body),
  })
}

const emailOf = (place: number) => `crew${place}@example.org`

async function signUp(key: string, place: number): Promise<void> {
  const answer = await send(key, place, 'signup', { email: emailOf(place), password })
  const { id } = (await answer.json()) as { id: string }
  const mails = (await (await fetch(`${address}/api/mails`)).json()) as { to: string; text: string }[]
  // Ten people sign up at once, so the mail is found by its recipient, not by its position in the
  // list.
  const mail = mails.find(({ to }) => to === emailOf(place))
  const token_hash = /token_hash=([\w-]+)/.exec(mail?.text ?? '')?.[1] ?? ''
  await send(key, place, 'verify', { token_hash, type: 'signup', sign_ups: [id] })
}

/** A whole crew comes back from lunch, while somebody opens pages. */
export async function run(): Promise<Figure[]> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-crowd-'))
  const figures = await withServer(
    dataDir,
    async (processId) => {
      const key = await ask()
      // Ten at a time, each group waiting for the one before, so all accounts exist before the
      // clock starts.
      for (let place = 0; place < people; place += 10)
        await Promise.all(Array.from({ length: 10 }, (_, index) => signUp(key, place + index)))

      let largest = 0
      const pages: number[] = []
      const signIns: number[] = []
      let areComing = true
      // Started but not awaited here, so it runs alongside the sign-ins. Memory is sampled once
      // per turn, so a peak between two turns can go unseen.
      const visitor = (async () => {
        while (areComing) {
          pages.push(await timed(async () => (await fetch(address)).text()))
          largest = Math.max(largest, sizeWithChildren(processId))
          await pause(100)
        }
      })()
      await Promise.all(
        Array.from({ length: people }, async (_, place) => {
          // Spreads the arrivals evenly, 600 ms apart: place 0 starts at once, place 99 after 59.4
          // seconds.
          await pause((place * minute) / people)
          const body = { email: emailOf(place), password }
          const time = await timed(async () => {
            const answer = await send(key, place, 'token?grant_type=password', body)
            // A refusal may come quickly and would flatter the figure, so it ends the whole run
            // instead.
            if (!answer.ok) throw new Error(`Signing in failed: ${await answer.text()}`)
          })
          signIns.push(time)
        }),
      )
      areComing = false
      // The visitor finishes its current turn first, so pages and largest no longer change when
      // they are read, and an error of its own comes out here.
      await visitor
      return [
        { name: 'a page meanwhile', value: Math.max(...pages), unit: 'ms at most', target: 1000 },
        { name: 'signing in', value: Math.max(...signIns), unit: 'ms at most' },
        { name: 'the server with its database', value: largest, unit: 'MB at most', target: 2000 },
      ]
    },
    { TRUST_PROXY: '127.0.0.1' },
  )
  rmSync(dataDir, { recursive: true })
  return figures
}
