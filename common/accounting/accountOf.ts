/** Screens go by the codes of categories, and some mean another account in the SKR04. */
const accounts = new Map([
  ['0440', '6220'],
  ['0670', '6260'],
  ['0675', '6264'],
  ['6320', '6310'],
  ['6410', '6420'],
  ['6663', '6674'],
  ['6673', '6674'],
  ['6820', '6130'],
  ['6822', '6640'],
])

const otherCosts = '6300'

/** The account of the SKR04 on which journal, tax adviser and auditor find the expenses of a category. */
export function accountOf(category: { code?: unknown } | undefined): string {
  const code = String(category?.code ?? '')
  return accounts.get(code) || code || otherCosts
}
