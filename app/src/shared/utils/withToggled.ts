/** The list without the entry, or with it at the end where it was missing. */
export const withToggled = <Entry>(list: readonly Entry[], entry: Entry): Entry[] =>
  list.includes(entry) ? list.filter((other) => other !== entry) : [...list, entry]
