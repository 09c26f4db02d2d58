const fillers = new Set(
  `how do does can could i we you my me is are the a an to of in on for with what where why when it
  there this that my i'm i’m have has get should do don't don’t want need
  wie kann könnte ich wir man mein meine meinen mir mich ist sind der die das den dem ein eine einen zu im in am an auf
  für fürs mit was wo warum wann welche welcher welches es er sie und oder ob ins zum zur beim vom aufs durch bei nach
  von aus aber nur noch schon mal bitte darf kann muss soll sollte will möchte habe hat haben hab wird werden bin
  nicht trage finde mache geht gibt jetzt dann damit dass`.split(/\s+/),
)

/** "How do I" fits every topic: such words count only where there are no others. */
export function withoutFillers(query: string): string {
  const words = query.split(/\s+/).filter(Boolean)
  const telling = words.filter((word) => !fillers.has(word.toLowerCase().replace(/[^\p{L}\d]/gu, '')))
  return (telling.length ? telling : words).join(' ').replace(/[?!.]+$/, '')
}
