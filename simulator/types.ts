/** The types that the simulator's files share. */

export interface SimulatedRequest {
  method: string
  /** The absolute URL that a device would use. */
  url: string
  /** The names are in lower case. */
  headers: Record<string, string>
  body: string
}

export interface SimulatedResponse {
  /** 0 if no reply comes, as from an address that can't be reached. */
  status: number
  headers: Record<string, string>
  body: string
}

/** A real server would refuse this request. The reason goes into the reply and onto the bench. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 400,
  ) {
    super(message)
  }
}
