/*
 * Turns a question as typed into one that the topic search can match. Spelling has to be corrected
 * before German verbs are joined, because `joinVerbs` accepts only exact particles and stems that
 * the vocabulary has.
 */
import { type HelpContent, loadHelpContent } from './HelpContentLoader'
import { joinVerbs } from './joinVerbs'
import { textsIn } from './rankTopics'
import { type HelpSearchResult, searchHelpContent } from './searchHelpContent'
import { spellWord, type Vocabulary, vocabularyOf } from './spelling'
import { everydayTextIn, withoutIdioms } from './wordMeanings'

/**
 * Keyed by the content object, so its words are gathered once for as long as that object lives.
 */
const known = new WeakMap<HelpContent, Vocabulary>()

function vocabularyIn(content: HelpContent, lang: string): Vocabulary {
  const vocabulary =
    known.get(content) ?? vocabularyOf([...textsIn([...content.values()]), everydayTextIn(lang)])
  known.set(content, vocabulary)
  return vocabulary
}

/** The topics that answer a question as people type it: in whole sentences, and with wrong letters. */
export async function findTopics(question: string, lang: string): Promise<HelpSearchResult[]> {
  const vocabulary = vocabularyIn(await loadHelpContent(lang), lang)
  const spelled = question.replace(/[\p{L}'’]+/gu, (word) => spellWord(word, vocabulary))
  const plain = withoutIdioms(spelled, lang)
  const asked = lang === 'de' ? joinVerbs(plain, (stem) => vocabulary.stems.has(stem)) : plain
  return searchHelpContent(asked, lang)
}
