/** Asked where a level may be taught in more than one way. */
export const modelQuestion = 'Ce niveau peut relever de plusieurs modèles pédagogiques. Veuillez préciser lequel :';

/** What teachers call the backend's code. */
export const modelName = (model: string): string => (model === 'A_CM1_CM2' ? 'APC' : 'Dispositif PNAPAS');
