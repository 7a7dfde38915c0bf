/*
 * Draws the text field in its variants, all fed by two strings held here. Fields that share a
 * string change together: typing in the school field also rewrites the name and the matricule.
 */
import { Phone, School, UserRound } from 'lucide';
import { useState } from 'react';
import { TextField } from '../../src/ui/fields/TextField';

export default function Examples() {
  const [name, setName] = useState('Awa Koné');
  // The contact, the three-line comment and the disabled field share this string, so the disabled
  // one still shows what is typed in the others.
  const [text, setText] = useState('');
  return (
    <>
      <TextField label="Nom et prénoms" icon={UserRound} value={name} onChange={setName} capitals="words" />
      <TextField
        label="Contact"
        icon={Phone}
        value={text}
        onChange={setText}
        hint="Ex. 07 00 00 00 00"
        keyboard="tel"
      />
      <TextField
        outlined
        label="École"
        icon={School}
        value={name}
        onChange={setName}
        guidance="Elle figure sur vos documents."
      />
      <TextField label="Matricule" value={name} onChange={setName} error="Ce matricule est déjà utilisé." />
      <TextField
        labelAbove
        label="Commentaire pour l'enseignant (obligatoire)"
        lines={3}
        maxLength={500}
        value={text}
        onChange={setText}
      />
      <TextField value={text} onChange={setText} name="Sans étiquette" hint="Sans étiquette" disabled />
    </>
  );
}
