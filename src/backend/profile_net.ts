import * as z from 'zod/mini';
import { integer, listReply, text } from './lenient_fields';
import { loginResponse } from './login_response';
import type { RestClient } from './rest_client';

/** What a person says of themselves. All of it is text, numbers too; an empty text leaves a field as it was. */
export type UpdatePersonalInformationRequest = Partial<
  Record<
    | 'sex'
    | 'age'
    | 'height'
    | 'userName'
    | 'goalBodyWeight'
    | 'goalStepCount'
    | 'avatar'
    | 'signature'
    | 'sportPref'
    | 'sportTime'
    | 'sportMinutes',
    string
  >
>;

/** Nothing makes it unreadable: an account that seems to have no weight is given the one that the profile's form guesses. */
export const historyWeight = z.object({
  /** The body scale's raw reading; 0 when the weight was typed */
  adc: z.catch(integer, 0),
  /** kg, in digits */
  bodyWeight: text,
  /** Milliseconds since 1970 */
  weighingDate: z.catch(integer, 0),
});

interface AddBodyWeightRequest {
  userId: number;
  /** kg */
  bodyWeight: number;
  adc: number;
}

export class ProfileNet {
  constructor(private readonly client: RestClient) {}

  queryPersonalInformation = (userId: number) =>
    this.client.get('appSetUp/queryPersonalInformation', z.nullable(z.array(loginResponse)), { userId });

  updatePersonalInformation(request: UpdatePersonalInformationRequest) {
    const filled = Object.entries(request).filter(([, value]) => value !== '');
    return this.client.post('appSetUp/updatePersonalInformation', z.unknown(), Object.fromEntries(filled));
  }

  /** Stores a file and answers with its address. */
  uploadFile(file: Blob, name: string) {
    const form = new FormData();
    form.append('file', file, name.slice(name.lastIndexOf('/') + 1));
    form.append('type', '1');
    return this.client.post('common/upload', z.string(), form);
  }

  queryBodyWeight = (userId: number) =>
    this.client.post('appHistory/queryBodyWeight', listReply(historyWeight), { userId });
  queryInitialBodyWeight = (userId: number) =>
    this.client.post('appHistory/queryInitialBodyWeight', listReply(historyWeight), { userId });
  addBodyWeight = (request: AddBodyWeightRequest) => this.client.post('appHistory/addBodyWeight', z.unknown(), request);
}
