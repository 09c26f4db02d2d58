const fillers = new Set(
  `how do does can could i we you my me is are the a an to of in on for with what where why when it
  wie kann könnte ich wir man mein meine meinen mir mich ist sind der die das den dem ein eine einen zu im in am an auf
  für mit was wo warum wann es und oder`.split(/\s+/),
)

/** "How do I" fits every topic: such words count only where there are no others. */
export function withoutFillers(query: string): string {
  const words = query.split(/\s+/).filter(Boolean)
  const telling = words.filter((word) => !fillers.has(word.toLowerCase().replace(/[^\p{L}\d]/gu, '')))
  return (telling.length ? telling : words).join(' ').replace(/[?!.]+$/, '')
}
