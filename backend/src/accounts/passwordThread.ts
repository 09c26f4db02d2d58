import { randomBytes } from 'node:crypto'
import { argon2id, argon2Verify } from 'hash-wasm'
import { answerJobs } from '../threads/answerJobs'

export interface PasswordJob {
  password: string
  compareWith?: string | undefined
}

const hash = (password: string) =>
  argon2id({
    password,
    salt: randomBytes(16),
    memorySize: 19 * 1024,
    iterations: 2,
    parallelism: 1,
    hashLength: 32,
    outputType: 'encoded',
  })

// Without anything to compare with it takes as long, so that nobody can tell unknown addresses by the time.
answerJobs<PasswordJob, string | boolean>(({ password, compareWith }) =>
  compareWith ? argon2Verify({ password, hash: compareWith }) : hash(password),
)
