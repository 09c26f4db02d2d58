const longest = 200
/** An e-mail address, a number of five digits, or a longer one with gaps, as people write those of phones. */
const isPersonal = /@|\d{5}|\d(?:[\s()/.-]*\d){7}/

/** What Help counts of a search; null for what may be somebody's, such as an address or a phone number. */
export function readHelpTerm(searched: string): string | null {
  const term = searched
    .trim()
    .toLowerCase()
    .slice(0, longest)
    .replace(/[\p{Cc}\p{Cs}]+/gu, ' ') // also half of a sign that was cut in two
    .trim()
  return term.length < 2 || isPersonal.test(term) ? null : term
}
