import type { Operator } from '@/shared/services/operator'

const needed = ['name', 'address', 'email'] as const satisfies (keyof Operator)[]
const optional = [
  ...['phone', 'representedBy', 'register', 'vatId'],
  ...['supervisoryAuthority', 'dataProtectionContact', 'serverLocation'],
]

const isText = (value: unknown) => typeof value === 'string' && value.trim() !== ''

/** Reads the file about the operator. A misspelled fact would leave the imprint without it, so it is refused. */
export function readOperator(text: string): Operator {
  const given: unknown = JSON.parse(text)
  if (typeof given !== 'object' || given === null || Array.isArray(given))
    throw new Error('It has to hold one object.')
  for (const [name, value] of Object.entries(given)) {
    if (![...needed, ...optional].includes(name))
      throw new Error(`"${name}" is unknown. It takes ${[...needed, ...optional].join(', ')}.`)
    const isFilled = name === 'address' ? Array.isArray(value) && value.every(isText) : isText(value)
    if (!isFilled)
      throw new Error(`"${name}" has to be ${name === 'address' ? 'a list of lines' : 'a text'}.`)
  }
  const missing = needed.filter((name) => !Object.hasOwn(given, name))
  if (missing.length) throw new Error(`It lacks ${missing.join(' and ')}.`)
  return given as Operator
}
