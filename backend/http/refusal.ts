/** The backend's "no": its French message is shown to the teacher as it stands. */
export class Refusal extends Error {
  override name = 'Refusal';
  constructor(
    message: string,
    readonly code?: string,
    readonly status = 400,
  ) {
    super(message);
  }
}

/** More than any school has of it. */
export class TooMuch extends Refusal {
  constructor() {
    super('Vous envoyez trop de texte en une fois. Raccourcissez-le, puis réessayez.', 'ENVOI_TROP_GRAND', 413);
  }
}

/** A request that no version of the application should send. */
export class Malformed extends Refusal {
  override name = 'Malformed';
  constructor(readonly fault: string) {
    super(`Requête mal formée : ${fault}`, 'REQUETE_MAL_FORMEE');
  }
}
