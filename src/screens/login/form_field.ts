import { effect, signal } from '@preact/signals';
import { translate, type MessageKey } from '../../l10n/translate';
import { showToast } from '../../ui/toast';

/** A row of an account form. */
export class FormField {
  readonly text = signal('');
  /** While false, the rule for the field stands below it. */
  readonly isValid = signal(true);

  /** The check runs at every edit of this field and of others that it reads. A quiet field isn't judged before. */
  constructor(
    private readonly check: (text: string) => boolean,
    { isQuiet = false } = {},
  ) {
    let isEdited = !isQuiet;
    effect(() => {
      const isValid = check(this.text.value);
      if (isEdited) this.isValid.value = isValid;
      isEdited = true;
    });
  }

  /** The judgement before sending spares no field. */
  judge() {
    return (this.isValid.value = this.check(this.text.value));
  }
}

/** Looks at the fields in order, and says what is wrong with the first that can't be sent. */
export function checkFields(fields: readonly (readonly [FormField, MessageKey])[]) {
  const wrong = fields.find(([field]) => !field.judge());
  if (wrong) showToast(translate(wrong[1]));
  return !wrong;
}
