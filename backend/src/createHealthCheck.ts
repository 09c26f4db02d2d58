import type { Database } from './database/database'
import { isDiskFull } from './files/disk'
import { databaseFails, Refusal } from './http/refusal'

const patience = 2000

async function answersInTime(opening: Promise<{ database: Database }>): Promise<boolean> {
  let timer: NodeJS.Timeout | undefined
  const late = new Promise<boolean>((resolve) => {
    timer = setTimeout(() => resolve(false), patience)
  })
  const answer = opening
    .then(({ database }) => database.transaction((query) => query('select')))
    .then(
      () => true,
      () => false,
    )
  return Promise.race([answer, late]).finally(() => clearTimeout(timer))
}

/**
 * What monitors ask: refuses where data can't be read or kept. A monitor opens no database: it hears what became of the
 * last try of others (`lastTry`). One that hangs counts as a failure, as everybody waits for it.
 */
export function createHealthCheck(
  dataDir: string,
  lastTry: () => Promise<{ database: Database }> | undefined,
): () => Promise<void> {
  async function check() {
    if (await isDiskFull(dataDir))
      throw new Refusal(503, 'server_full', 'The disk of this server is nearly full.')
    const opening = lastTry()
    if (opening && !(await answersInTime(opening))) throw databaseFails()
  }
  // Anybody may ask, and as often as they like.
  let running: Promise<void> | undefined
  return () => {
    running ??= check().finally(() => {
      running = undefined
    })
    return running
  }
}
