/** "Lens 2" comes before "lens 10". */
export const { compare: compareGearNames } = new Intl.Collator(undefined, {
  sensitivity: 'base',
  numeric: true,
})
