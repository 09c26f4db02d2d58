// The build reads these rules too: two documents of one address would hide each other.

interface Place {
  categorySlug: string
  slug: string
}

/** The name of a document in addresses: "features/quotes/design.md" is "quotes--design" of "features". */
export function placeOf(path: string): Place {
  const [first = '', ...rest] = path.toLowerCase().replace(/\.md$/, '').split('/')
  return rest.length ? { categorySlug: first, slug: rest.join('--') } : { categorySlug: 'root', slug: first }
}

export const documentAddress = ({ categorySlug, slug }: Place): string =>
  ['/documentation', ...(categorySlug === 'root' ? [] : [categorySlug]), slug].join('/')
