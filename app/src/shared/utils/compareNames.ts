/** The order of names as people count: "Lens 2" comes before "Lens 10". */
export const { compare: compareNames } = new Intl.Collator(undefined, { numeric: true })
