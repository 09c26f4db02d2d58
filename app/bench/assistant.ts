import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createAccount } from '../e2e/support/account'
import { ask, makeKey } from '../e2e/support/assistant'
import { address, timed, withServer } from './support/accountServer'
import { sendProjects } from './support/sendProjects'
import { type Figure, median } from './support/serve'

const rounds = 9

/** What somebody waits for who asks their AI assistant, with 200 projects of 300 rows. */
export async function run(): Promise<Figure[]> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-assistant-'))
  const figures = await withServer(dataDir, async () => {
    const account = await createAccount(address)
    const key = await makeKey(account)
    const { data } = await account.device.auth.getUser()
    const [projectId = ''] = await sendProjects(account.device, data.user?.id ?? '')

    const time = (name: string, args: object) =>
      timed(async () => {
        const answer = await ask(address, key, name, args)
        if (typeof answer === 'string') throw new Error(answer)
      })
    const often = async (name: string, args: object) => {
      const times: number[] = []
      for (let round = 0; round < rounds; round++) times.push(await time(name, args))
      return median(times)
    }
    const first = await time('find', { kind: 'project' })
    const firstSearch = await time('find', { text: 'lastenrad' })
    const days = { from: '2027-03-01', to: '2027-03-31' }
    const rows = [{ name: 'Sandbag', quantity: 4 }]
    return [
      { name: 'the first answer', value: first, unit: 'ms', target: 3000 },
      { name: 'the first search', value: firstSearch, unit: 'ms', target: 2000 },
      { name: 'the days of a month', value: await often('get_schedule', days), unit: 'ms', target: 300 },
      { name: 'a search', value: await often('find', { text: 'item 1.1' }), unit: 'ms', target: 300 },
      { name: 'a new row', value: await often('save_gear', { projectId, rows }), unit: 'ms', target: 300 },
    ]
  })
  rmSync(dataDir, { recursive: true })
  return figures
}
