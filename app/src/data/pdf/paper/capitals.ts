/**
 * Letters of small capitals stand slightly apart. From 6 % of their size on, readers of the file take the gaps for
 * blanks: nobody finds the "R E C H N U N G" that they search for.
 */
export const capitals = (fontSize: number) => ({ fontSize, characterSpacing: fontSize * 0.05 })
