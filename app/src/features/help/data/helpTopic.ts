export interface GlossaryEntry {
  term: string
  definition: string
}

export interface HelpExample {
  title: string
  description?: string
  steps?: string[]
  outcome?: string
}

/** One block of a topic. In its texts 'single quotes' hold what stands on the screen. */
export interface HelpTopicSection {
  id: string
  title: string
  description?: string
  items?: (string | GlossaryEntry | object)[]
  steps?: (string | { title: string; description?: string })[]
  content?: string
  example?: HelpExample
  tips?: string[]
  pitfalls?: string[]
  warning?: string
  /** The ids of related topics. */
  relatedTopics?: string[]
  version?: string
}

/** An answer, written once for each language in `help-content`. */
export interface HelpTopic {
  /** The topic's id, which is also the name of its file. */
  id: string
  order: number
  title: string
  subtitle: string
  description: string
  /** What people type who don't know our words. */
  keywords: string[]
  /** How people ask for it, and what else they call it: only the search reads them. */
  questions: string[]
  words: string
  sections: HelpTopicSection[]
  footer?: string
}

/** What lists know of a topic. */
export type TopicSummary = Omit<HelpTopic, 'questions' | 'words' | 'sections' | 'footer'>
