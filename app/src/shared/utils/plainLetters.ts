const plain: Readonly<Record<string, string>> = {
  æ: 'ae',
  œ: 'oe',
  ø: 'o',
  ł: 'l',
  đ: 'd',
  ð: 'd',
  þ: 'th',
  ı: 'i',
}

/** "sørensen" is "sorensen" for banks and foreign keyboards: no accent is taken from these letters, so each is replaced. */
export const plainLetters = (lowerCase: string): string =>
  lowerCase.replace(/[æœøłđðþı]/g, (letter) => plain[letter] ?? letter)
