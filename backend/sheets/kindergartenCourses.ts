/** For each step of a method: how the class works (TC together, TG in groups, TI alone), and what the children do. */
export type Course = readonly (readonly [strategy: string, children: string])[];

/** By the method's identifier. */
export const courses: Readonly<Record<string, Course>> = {
  'M-FR-1': [
    ['TC', 'Regardent, écoutent et disent ce qui se passe.'],
    ['TC', 'Écoutent la phrase et la redisent ensemble.'],
    ['TG', 'Parlent à deux, puis devant le groupe.'],
    ['TC', 'Écoutent la phrase juste et continuent à parler.'],
    ['TG', 'Jouent la scène et parlent seuls.'],
  ],
  'M-FR-2': [
    ['TC', 'Écoutent le texte en entier et regardent les gestes.'],
    ['TC', 'Disent qui parle, où et ce qui se passe.'],
    ['TC', 'Répètent vers par vers, fort, doucement, vite, lentement.'],
    ['TG', 'Disent le texte en groupe, puis à deux ou trois, avec les gestes.'],
    ['TI', 'Récitent seuls, s’ils le veulent.'],
  ],
  'M-FR-3': [
    ['TC', 'Font le geste avec tout le bras.'],
    ['TG', 'Tracent dans le sable, au sol ou au tableau.'],
    ['TC', 'Montrent du doigt où le tracé commence et où il va.'],
    ['TI', 'Tracent sur l’ardoise, puis sur la feuille.'],
    ['TC', 'Regardent les tracés et disent lequel est le plus réussi.'],
  ],
  'M-FR-4': [
    ['TC', 'Disent ce qu’ils voient ou entendent.'],
    ['TC', 'Cherchent, comparent ou écoutent pour répondre.'],
    ['TG', 'Rangent ou associent les images à deux.'],
    ['TC', 'Expliquent leur choix et vérifient avec les autres.'],
    ['TC', 'Retrouvent au mur ce qu’ils ont appris et le disent.'],
  ],
  'M-MATH-1': [
    ['TC', 'Regardent les objets et redisent le problème.'],
    ['TG', 'Cherchent, seuls ou à deux, en déplaçant les objets.'],
    ['TC', 'Montrent comment ils ont fait et comptent pour vérifier.'],
    ['TG', 'Recommencent avec d’autres objets ou un autre nombre.'],
    ['TI', 'Dessinent ou choisissent la carte qui convient.'],
  ],
  'M-MATH-2': [
    ['TC', 'Jouent et se placent avec tout leur corps.'],
    ['TG', 'Touchent, déplacent et rangent les objets.'],
    ['TC', 'Disent où est l’objet, ou quelle est sa forme.'],
    ['TI', 'Collent les formes ou dessinent.'],
    ['TI', 'Essaient avec un nouvel objet ou un nouveau lieu.'],
  ],
  'M-AEM-1': [
    ['TC', 'Regardent et posent des questions.'],
    ['TC', 'Disent ce qu’ils pensent.'],
    ['TG', 'Observent, touchent ou essaient.'],
    ['TC', 'Disent ce qu’ils ont constaté et s’ils avaient bien pensé.'],
    ['TI', 'Dessinent ce qu’ils ont vu et le racontent à l’adulte.'],
  ],
  'M-AEC-1': [
    ['TC', 'Regardent, touchent et disent ce qu’ils aimeraient faire.'],
    ['TI', 'Essaient le matériel librement.'],
    ['TC', 'Redisent la règle du jour.'],
    ['TI', 'Créent leur travail.'],
    ['TC', 'Montrent leur travail et en parlent.'],
  ],
  'M-AEC-2': [
    ['TC', 'Respirent, s’étirent et font des sons.'],
    ['TC', 'Écoutent en entier.'],
    ['TC', 'Reprennent chaque morceau en écho.'],
    ['TG', 'Chantent ou frappent le rythme avec les gestes.'],
    ['TC', 'Reprennent le tout et disent ce qui sera à améliorer.'],
  ],
  'M-EDHC-1': [
    ['TC', 'Écoutent l’histoire et disent ce qui se passe.'],
    ['TC', 'Disent ce qu’ils ressentent et ce qu’ils feraient.'],
    ['TC', 'Proposent une bonne conduite et disent pourquoi.'],
    ['TG', 'Jouent la scène avec cette conduite.'],
    ['TC', 'Choisissent un geste à faire dans la journée.'],
  ],
  'M-EPS-1': [
    ['TC', 'S’échauffent en jouant.'],
    ['TC', 'Regardent et redisent la règle de sécurité.'],
    ['TG', 'Passent par petits groupes.'],
    ['TI', 'Choisissent le passage facile ou le difficile.'],
    ['TC', 'Se calment, boivent, se lavent les mains et disent ce qu’ils ont réussi.'],
  ],
  'M-EPS-2': [
    ['TC', 'Se placent dans leur équipe.'],
    ['TC', 'Écoutent la règle et font un essai.'],
    ['TG', 'Jouent et changent de rôle.'],
    ['TG', 'Disent comment mieux jouer, puis reprennent.'],
    ['TC', 'Se calment, boivent et saluent l’autre équipe.'],
  ],
};
