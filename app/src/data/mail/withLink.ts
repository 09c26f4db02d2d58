/** What people write right before or behind a link without ending it, such as brackets or a full stop. */
const punctuation = /^[("'„“«»<[*]+|[)"'“”«»>\]*.,;:!?]+$/g

/** Whether a text still leads where its link does: not with a letter less, or another one right behind it. */
export const hasLink = (text: string, link: string): boolean =>
  text.split(/\s+/).some((word) => word === link || word.replace(punctuation, '') === link)

/** The text of a mail with its link: at the end, where somebody has taken it out or changed a letter of it. */
export const withLink = (text: string, link: string | null | undefined): string =>
  !link || hasLink(text, link) ? text : `${text.trimEnd()}\n\n${link}`
