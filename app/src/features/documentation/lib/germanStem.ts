/** "Kameras" and "Kamera", "löschen" and "lösche" are one word here. */
export const germanStem = (word: string): string =>
  word
    .normalize('NFC')
    .toLowerCase()
    .replace(/(?<=.{3})(en|em|es|e|n|s)$/, '')
