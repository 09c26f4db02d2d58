/** Some texts begin with an emoji, for places that show nothing else; here an icon stands before them. */
export const titleOf = ({ title }: { title: string }): string =>
  title.replace(/^(\p{Extended_Pictographic}\uFE0F?\s*)+/u, '')
