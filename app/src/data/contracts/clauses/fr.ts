/*
 * Holds the French wording of a crew contract in the shape that all clause languages share.
 * index.ts loads it only for a contract in French that has no order; a contract with an order is
 * written in English then, and engagement terms exist in German and English only. French spacing
 * and agreement are part of the strings: a space before colon and semicolon, "HT" where other
 * languages say net, and participles that follow the number of days.
 */
import type { ClausePhrases } from './clausePhrases'

/**
 * The colon phrase below has a space on both sides, unlike the other languages, so code that joins
 * a label and a value should take it from here and not write its own.
 */
const phrases: ClausePhrases = {
  kind: 'Contrat',
  roles: { producer: 'Producteur', contractor: 'Prestataire' },
  titles: {
    subject: 'Objet',
    duration: 'Durée',
    fee: 'Rémunération',
    equipment: 'Location de matériel',
    travel: 'Voyages et frais',
    payment: 'Paiement',
    cancellation: 'Annulation',
    rights: 'Droits',
    confidentiality: 'Confidentialité',
    final: 'Dispositions finales',
  },
  facts: {
    position: 'Fonction',
    period: 'Période',
    dayRate: 'Tarif journalier',
    lumpSum: 'Forfait',
    dailyLumpSum: 'Forfait par jour',
    total: 'Total HT',
  },
  between: 'entre',
  and: 'et',
  producerTerm: 'ci-après « Producteur »',
  contractorTerm: 'ci-après « Prestataire »',
  missing: {
    producer: 'Producteur / Société',
    contractor: 'Prestataire',
    production: 'Production',
    position: 'Fonction',
    startDate: 'Date de début',
    endDate: 'Date de fin',
    fee: 'EUR _____ HT',
    noDays: '[Aucun jour configuré]',
  },
  net: 'HT',
  subject: ['Le prestataire travaille pour la production ', ' en qualité de ', '.'],
  freelancer: 'La prestation est fournie à titre indépendant.',
  duration: ['L’engagement commence le ', ' et se termine le ', '.'],
  // Verb, noun and participle all change with the number: "1 jour de travail est convenu", but "3
  // jours de travail sont convenus".
  scope: (days) =>
    days === 1
      ? 'Pendant cette période, 1 jour de travail est convenu fermement comme suit :'
      : `Pendant cette période, ${days} jours de travail sont convenus fermement comme suit :`,
  days: {
    prep: ['jour de préparation', 'jours de préparation'],
    shooting: ['jour de tournage', 'jours de tournage'],
    strike: ['jour de démontage', 'jours de démontage'],
    travel: ['jour de voyage', 'jours de voyage'],
  },
  colon: ' : ',
  // The basis, each day or the whole production, comes before "un forfait de ", so both variants
  // end in the same words and the amount can follow either.
  lumpSum: (isDaily) =>
    isDaily
      ? 'Le prestataire reçoit pour chaque jour convenu un forfait de '
      : 'Le prestataire reçoit pour toute la production un forfait de ',
  dayRate: 'Le prestataire reçoit un tarif journalier de ',
  // Follows the amount of the day rate: the space in front parts the two, and the one at the end
  // makes room for the next sentence.
  standardDay: (hours) => ` pour une journée de ${hours} heures au plus. `,
  // The amount closes the sentence and has to agree with "à", so it should start with the figure
  // and not with an article.
  total: (amount) => `La rémunération s’élève au total à ${amount}.`,
  travelOnTop: 'Les jours de voyage sont payés en plus.',
  // The first two rates are for one hour each, the third for everything from the 13th on. A rate
  // of 50 is printed as "50 %", with no conversion.
  overtime: (hour11, hour12, hour13) =>
    `Les heures supplémentaires sont majorées de ${hour11} % pour la 11e heure, de ${hour12} % pour la 12e et de ${hour13} % à partir de la 13e.`,
  // The name follows "suivent" directly, so it has to include its article if it needs one.
  agreement: (name) => `Le temps de travail, les heures supplémentaires et les majorations suivent ${name}.`,
  // The description comes straight after "technique" and before the full stop. With an empty one
  // the sentence ends there; otherwise it must begin with a space or a comma.
  equipment: (description) =>
    `Le prestataire met à disposition son propre matériel technique${description}. Le forfait de location pour toute la durée de la production s’élève à `,
  insurance: 'Le forfait comprend l’assurance du matériel du prestataire pendant toute la production.',
  travelIncluded: 'Les jours et temps de voyage sont compris dans le forfait convenu.',
  // The first sentence is about loading and strike days, the other two split travel days at the
  // limit. With 5 hours, 5 is still paid at half the rate and 6 at the full one.
  travel: (hours, full, half) => [
    `Les jours de chargement et de démontage sont payés au tarif journalier plein (${full}).`,
    `Les jours de voyage jusqu’à ${hours} heures sont payés à ½ tarif journalier (${half}).`,
    `Les jours de voyage de plus de ${hours} heures sont payés au tarif journalier plein (${full}).`,
  ],
  germanAgreement:
    'Selon le TV FFS 2025, le temps de voyage ne compte pas dans la durée maximale de travail journalière ou hebdomadaire, mais il est payé comme convenu ci-dessus.',
  expenses:
    'Les frais (notamment d’hôtel, de stationnement et autres dépenses nécessaires) sont remboursés intégralement sur justificatifs. Pour les nuitées nécessaires s’ajoute l’indemnité journalière applicable selon le droit fiscal.',
  payment:
    'Tous les montants s’entendent hors taxes ; la TVA légale s’ajoute le cas échéant. Les factures sont payables sous 14 jours.',
  cancellation:
    'Si des jours convenus sont annulés pour une raison non imputable au prestataire, une part de la rémunération convenue pour ceux-ci est payée :',
  notice: {
    one: '1 jour avant',
    // Meant for two days or more, as the noun is fixed in the plural.
    many: (days) => `${days} jours avant`,
    // Only the noun depends on the number: "1 jour avant ou plus tôt", "14 jours avant ou plus
    // tôt".
    open: (days) => `${days} ${days === 1 ? 'jour' : 'jours'} avant ou plus tôt`,
  },
  rights:
    'Au paiement intégral, le producteur reçoit les droits sur la prestation nécessaires à la production, sans limite de durée, de lieu ni de support.',
  // "mois" is the same in singular and plural, so 1 needs no case here as it does in the other
  // languages.
  confidentiality: (months) => [
    `Les deux parties gardent confidentielles toutes les informations reçues sur la production (scénarios, intrigues, plans de production, budgets, distributions, images inédites) pendant le contrat et ${months} mois après sa fin. Elles ne sont communiquées que si le contrat l’exige ou si le producteur l’a autorisé par écrit. Sont exclues les informations (a) publiques ou devenues publiques sans faute, (b) déjà connues licitement, (c) développées indépendamment, ou (d) à communiquer en vertu de la loi ou d’une décision, avec préavis si cela est permis.`,
    'À la fin du contrat ou sur demande, les documents et données confidentiels sont restitués ou supprimés de façon vérifiable ; les obligations légales de conservation restent réservées.',
  ],
  // The space before the colon is French usage and belongs there.
  protectedClients: (names) => `Clients protégés : ${names}.`,
  // The article is part of the sentence, so the law must come without one and be a masculine noun
  // that doesn't start with a vowel; otherwise "le" would be wrong.
  governingLaw: (law) => `Le contrat est régi par le ${law}.`,
  jurisdiction: (place) => `Le for juridique est ${place}.`,
  final:
    'Toute modification requiert la forme écrite. Si une disposition est nulle, les autres restent valables.',
}
export default phrases
