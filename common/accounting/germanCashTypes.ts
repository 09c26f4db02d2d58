/** Kinds of cash entries as the tax office and German advisers call them. */
export const germanCashTypes = {
  income: 'Bareinnahme',
  expense: 'Barausgabe',
  transfer: 'Geldtransit',
  deposit: 'Privateinlage',
  withdrawal: 'Privatentnahme',
}
