/*
 * Holds the Italian wording of a crew contract, with gaps for values in the same places as the
 * other languages. It is loaded on demand for an Italian contract without an order, and
 * buildContractText puts the pieces together. Articles and prepositions are written into the
 * sentences, so a value that is put in has to fit the words before it. Neither orders nor the
 * engagement terms of a quote use this text.
 */
import type { ClausePhrases } from './clausePhrases'

/**
 * Each tuple fixes the order of its values: the production comes before the role and the start
 * before the end, so a translation can't swap them by changing words alone.
 */
const phrases: ClausePhrases = {
  kind: 'Contratto',
  roles: { producer: 'Produttore', contractor: 'Prestatore' },
  titles: {
    subject: 'Oggetto',
    duration: 'Durata',
    fee: 'Compenso',
    equipment: 'Noleggio attrezzatura',
    travel: 'Viaggi e spese',
    payment: 'Pagamento',
    cancellation: 'Annullamento',
    rights: 'Diritti',
    confidentiality: 'Riservatezza',
    final: 'Disposizioni finali',
  },
  facts: {
    position: 'Ruolo',
    period: 'Periodo',
    dayRate: 'Compenso al giorno',
    lumpSum: 'Forfait',
    dailyLumpSum: 'Forfait al giorno',
    total: 'Totale, netto',
  },
  between: 'tra',
  and: 'e',
  producerTerm: 'di seguito «Produttore»',
  contractorTerm: 'di seguito «Prestatore»',
  missing: {
    producer: 'Produttore / Società',
    contractor: 'Prestatore',
    production: 'Produzione',
    position: 'Ruolo',
    startDate: 'Data di inizio',
    endDate: 'Data di fine',
    fee: 'EUR _____ netto',
    noDays: '[Nessun giorno configurato]',
  },
  net: 'netto',
  subject: ['Il prestatore lavora alla produzione ', ' come ', '.'],
  freelancer: 'La prestazione è resa in forma autonoma.',
  duration: ['L’incarico inizia il ', ' e termina il ', '.'],
  // The verb comes before the number in Italian, so the two cases differ from the middle of the
  // sentence on: "è concordato … 1 giorno", "sono concordati … 3 giorni".
  scope: (days) =>
    days === 1
      ? 'In questo periodo è concordato in modo vincolante 1 giorno di lavoro come segue:'
      : `In questo periodo sono concordati in modo vincolante ${days} giorni di lavoro come segue:`,
  days: {
    prep: ['giorno di preparazione', 'giorni di preparazione'],
    shooting: ['giorno di ripresa', 'giorni di ripresa'],
    strike: ['giorno di smontaggio', 'giorni di smontaggio'],
    travel: ['giorno di viaggio', 'giorni di viaggio'],
  },
  colon: ': ',
  // Ends with "di " in both cases, ready for the amount.
  lumpSum: (isDaily) =>
    isDaily
      ? 'Il prestatore riceve per ogni giorno concordato un forfait di '
      : 'Il prestatore riceve per l’intera produzione un forfait di ',
  dayRate: 'Il prestatore riceve un compenso giornaliero di ',
  // Goes between the daily fee and the next sentence. The hours are an upper limit, "al massimo",
  // and not a fixed length of the day.
  standardDay: (hours) => ` per una giornata di al massimo ${hours} ore. `,
  total: (amount) => `Il compenso ammonta in totale a ${amount}.`,
  travelOnTop: 'I giorni di viaggio sono pagati in aggiunta.',
  // "del" and "dell’" are chosen for the ordinals and for rates such as 25 or 50. A rate of 8 or
  // 11 would need "dell’" in front of the figure.
  overtime: (hour11, hour12, hour13) =>
    `Gli straordinari sono pagati con una maggiorazione del ${hour11} % per l’11ª ora, del ${hour12} % per la 12ª e del ${hour13} % dalla 13ª ora.`,
  // Puts the name right after the verb, with no article of its own.
  agreement: (name) => `Orario di lavoro, straordinari e maggiorazioni seguono ${name}.`,
  // The description is added to "propria" with nothing between, so the separator has to come with
  // it. The flat fee for the rental follows the last word.
  equipment: (description) =>
    `Il prestatore mette a disposizione attrezzatura tecnica propria${description}. Il forfait per il noleggio durante l’intera produzione ammonta a `,
  insurance: 'Il forfait comprende l’assicurazione dell’attrezzatura del prestatore per l’intera produzione.',
  travelIncluded: 'I giorni e i tempi di viaggio sono compresi nel forfait concordato.',
  // "fino a" includes the limit and "oltre" starts above it, so with 5 hours no journey falls
  // under both sentences or under neither.
  travel: (hours, full, half) => [
    `I giorni di carico e smontaggio sono pagati al compenso giornaliero pieno (${full}).`,
    `I giorni di viaggio fino a ${hours} ore sono pagati a ½ compenso giornaliero (${half}).`,
    `I giorni di viaggio oltre ${hours} ore sono pagati al compenso giornaliero pieno (${full}).`,
  ],
  germanAgreement:
    'Secondo il TV FFS 2025 il tempo di viaggio non conta per l’orario massimo giornaliero o settimanale, ma è pagato come concordato sopra.',
  expenses:
    'Le spese (in particolare di albergo, parcheggio e altri costi necessari) sono rimborsate per intero dietro singole ricevute. Per i pernottamenti necessari si applica inoltre la diaria prevista dalla legge sulle imposte sul reddito.',
  payment:
    'Tutti gli importi sono netti; si aggiunge l’IVA di legge ove dovuta. Le fatture sono pagabili entro 14 giorni.',
  cancellation:
    'Se giorni concordati sono annullati per ragioni non imputabili al prestatore, è pagata una parte del compenso concordato per essi:',
  notice: {
    one: '1 giorno prima',
    // Plural only; one day has its fixed text just above.
    many: (days) => `${days} giorni prima`,
    // Covers a notice period without an upper end and so has to handle 1 itself: "1 giorno prima o
    // più", but "10 giorni prima o più".
    open: (days) => `${days} ${days === 1 ? 'giorno' : 'giorni'} prima o più`,
  },
  rights:
    'Con il pagamento integrale il produttore riceve i diritti sulla prestazione necessari alla produzione, senza limiti di tempo, luogo e supporto.',
  // Returns separate paragraphs, not one text. The period becomes "1 mese" for 1 and, for example,
  // "6 mesi" for 6.
  confidentiality: (months) => [
    `Entrambe le parti mantengono riservate tutte le informazioni ricevute sulla produzione (sceneggiature, trame, piani di produzione, budget, scelte di cast, materiale visivo inedito) durante il contratto e per ${months === 1 ? '1 mese' : `${months} mesi`} dopo la sua fine. Sono comunicate solo se il contratto lo richiede o se il produttore ha acconsentito per iscritto. Sono escluse le informazioni (a) pubbliche o rese pubbliche senza colpa, (b) già lecitamente note, (c) sviluppate in modo indipendente o (d) da comunicare per legge o per ordine, con preavviso ove consentito.`,
    'Alla fine del contratto o su richiesta i documenti e i dati riservati sono restituiti o cancellati in modo verificabile; restano salvi gli obblighi legali di conservazione.',
  ],
  protectedClients: (names) => `Clienti protetti: ${names}.`,
  // "dal" already contains the article, so the law has to be a masculine noun without one, as in
  // "dal diritto …".
  governingLaw: (law) => `Il contratto è regolato dal ${law}.`,
  // The place closes the sentence, and the full stop is added here.
  jurisdiction: (place) => `Foro competente è ${place}.`,
  final: 'Le modifiche richiedono la forma scritta. Se una disposizione è nulla, le altre restano valide.',
}
export default phrases
