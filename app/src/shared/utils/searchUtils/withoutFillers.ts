const lettersOf = (word: string) => word.toLowerCase().replace(/[^\p{L}\d]/gu, '')

const fillers = new Set(
  `how do does did didn't doesn't isn't can can't could i we they you my me our is are was were be the a an to of
  in on at for with and or if no not one some any it it's what where why when there this that i'm have has get
  should don't want need see find which someone somebody make let been after so much too into just him her his
  them would will won't from by than then again also anymore still already put take took give go going goes went
  come came tell got getting before over here now these those their your yours mine myself yourself am very really
  something anything everything thing other another about made many such each every while until type use gave
  given giving said says ask asked wie kann könnte ich wir man mein meine meinen mir mich ist sind der die das den
  dem ein eine einen zu im auf für fürs mit wo warum wann welche welcher welches es er sie und oder ob ins zum zur
  beim vom aufs durch bei nach von aus aber nur noch schon mal bitte darf muss soll sollte möchte habe hat haben
  hab wird werden bin nicht trage finde mache geht gibt jetzt dann damit dass wer vor viel viele alle kein keine
  keinen brauche brauchen sich einem einer trotzdem finden sehen jemand jemanden machen lassen bekomme bekommen
  denn doch ihn ihm ihr uns unser unsere diese dieser dieses nachdem bevor nochmal wieder immer wurde wurden
  worden sein seine wäre würde müssen müsste können könnt dürfen sollen wollen hätte hatte hatten waren wenn weil
  sowie eigentlich einfach gerade etwas irgendwie irgendwo hier dort da raus rein über unter bis seit zwischen
  gegen wohin woher wieso weshalb gib gebe geben komme kommt kommen nehme nehmen tun tue sehe sehn seh sagen sagt
  danke mehr sehr ganz gar ja euch euer eure ihre ihren ihrem seinen seinem meinem meiner deine dein dir dich
  anderen andere anderer anderes als wen wem wessen braucht brauch brauchst nix nichts niemand keiner nirgends`
    .split(/\s+/)
    .map(lettersOf),
)

/** "How do I" fits everything: such words count only where there are no others. */
export function withoutFillers(query: string): string {
  const words = query.split(/\s+/).filter(Boolean)
  const telling = words.filter((word) => !fillers.has(lettersOf(word)))
  return (telling.length ? telling : words).join(' ').replace(/[?!.]+$/, '')
}
