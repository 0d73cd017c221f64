import { LineIcon } from './LineIcon';

export function CopyIcon() {
  return <LineIcon path="M9 9h11v11H9ZM15 6V4H4v11h2" size={19} strokeLinecap="butt" />;
}
