/** Written by the build: `app/build/germanWords.ts`. */
declare module 'virtual:german-words' {
  const words: import('./askInEnglish').GermanWords
  export default words
}
