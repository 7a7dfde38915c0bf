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

/** A request that no version of the application should send. */
export class Malformed extends Refusal {
  override name = 'Malformed';
  constructor(readonly fault: string) {
    super(`Requête mal formée : ${fault}`, 'REQUETE_MAL_FORMEE');
  }
}
