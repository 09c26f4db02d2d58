import { readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'
import { readOperator } from '../src/features/legal/readOperator.ts'

export function findOperator() {
  const file = process.env.OPERATOR_FILE
  if (!file) return null
  try {
    return readOperator(readFileSync(resolve(file), 'utf8'))
  } catch (error) {
    throw new Error(`OPERATOR_FILE ${file}: ${(error as Error).message}`)
  }
}

/** What the code is told of who runs this installation. */
export const operatorDefinition = () => ({ __OPERATOR__: JSON.stringify(findOperator()) })

export const operator = (): Plugin => ({
  name: 'operator',
  config: () => ({ define: operatorDefinition() }),
})
