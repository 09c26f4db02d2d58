const lettersOf = (word: string) => word.toLowerCase().replace(/[^\p{L}\d]/gu, '')

const fillers = new Set(
  `how do does did didn't doesn't isn't can can't could i we they you my me our is are was were be the a an to of in on at
  for with and or if no not one some any it it's what where why when there this that i'm have has get should don't
  want need see find which someone somebody make let be been after so much too into just him her his them
  wie kann könnte ich wir man mein meine meinen mir mich ist sind der die das den dem ein eine einen zu im in am an auf
  für fürs mit was wo warum wann welche welcher welches es er sie und oder ob ins zum zur beim vom aufs durch bei nach
  von aus aber nur noch schon mal bitte darf kann muss soll sollte will möchte habe hat haben hab wird werden bin
  nicht trage finde mache geht gibt jetzt dann damit dass wer vor viel viele alle kein keine keinen brauche brauchen
  sich einem einer trotzdem finden sehen jemand jemanden machen lassen bekomme bekommen denn doch ihn ihm ihr uns
  unser unsere diese dieser dieses`
    .split(/\s+/)
    .map(lettersOf),
)

/** "How do I" fits everything: such words count only where there are no others. */
export function withoutFillers(query: string): string {
  const words = query.split(/\s+/).filter(Boolean)
  const telling = words.filter((word) => !fillers.has(lettersOf(word)))
  return (telling.length ? telling : words).join(' ').replace(/[?!.]+$/, '')
}
