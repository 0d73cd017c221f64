export const ErrorLine = ({ text }: { text: string }) =>
  text ? (
    <p className="error-box" role="alert">
      {text}
    </p>
  ) : null;
